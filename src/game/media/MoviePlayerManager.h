#pragma once

#include "game/foundation/Host.h"

namespace game {

// Films, for those who must know of them. Until somebody plays them, none runs.
class MoviePlayerManager : public Host<MoviePlayerManager> {
  public:
    virtual ~MoviePlayerManager() = default;

    virtual bool IsPlaying() { return false; }
    virtual void OnClickStopMovie() {}
};

}  // namespace game
