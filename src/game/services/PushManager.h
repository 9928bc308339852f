#pragma once

#include "engine/core/DateTime.h"
#include "game/foundation/Host.h"

namespace game {

// News that reach the player while he is elsewhere. Without a service behind it none do.
class PushManager : public Host<PushManager> {
  public:
    virtual ~PushManager() = default;

    virtual void Initialize() {}
    virtual void SetLastLoginAt(engine::DateTime /*localTime*/) {}  // he plays: a stage begins or ends
};

}  // namespace game
