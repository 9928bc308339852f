#pragma once

#include <string>

#include "engine/core/Function.h"
#include "engine/render/Texture.h"
#include "game/foundation/Host.h"

namespace game {

// Pictures that don't come with the game's content. Whoever asks is called back once, with none if the
// picture can't be had. Without an answerer there are none.
class TextureHost : public Host<TextureHost> {
  public:
    using OnTexture = engine::Function<void(engine::TextureRef)>;

    virtual ~TextureHost() = default;

    // By its file's name at our content server. The phone keeps it.
    virtual void RequestTextureURL(const std::string& /*fileName*/, OnTexture callBack) { callBack(nullptr); }
    // By its whole address, which others may have given. It is not kept.
    virtual void RequestTextureURL2(const std::string& /*address*/, OnTexture callBack) { callBack(nullptr); }
};

}  // namespace game
