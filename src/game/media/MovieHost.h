#pragma once

#include <string_view>

#include "engine/render/Texture.h"
#include "game/foundation/Host.h"

namespace game {

// Films, for those who show them or must know of them. Until somebody plays them, none runs.
class MovieHost : public Host<MovieHost> {
  public:
    virtual ~MovieHost() = default;

    virtual bool IsPlaying() { return false; }
    virtual void OnClickStopMovie() {}

    // A downloaded film that runs over and over, as a picture that changes; nothing if it isn't there.
    virtual engine::TextureRef BundlePlayVideo(std::string_view /*fileName*/) { return {}; }
    virtual void StopVideo(const engine::TextureRef& /*picture*/) {}
};

}  // namespace game
