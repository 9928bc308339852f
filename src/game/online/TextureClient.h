#pragma once

#include "game/net/TextureHost.h"

namespace game {

// Fetches pictures, and keeps those of our own server in the folder "texture".
class TextureClient final : public TextureHost {
  public:
    TextureClient() { Set(this); }

    void RequestTextureURL(const std::string& fileName, OnTexture callBack) override;
    void RequestTextureURL2(const std::string& address, OnTexture callBack) override;
};

}  // namespace game
