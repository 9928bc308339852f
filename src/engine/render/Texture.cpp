#include "engine/render/Texture.h"

#include <utility>

namespace engine {

Texture::Texture(Image image, std::string name) : mName(std::move(name)), mImage(std::move(image)) {}

Texture::~Texture() = default;

void Texture::SetPixels(Image image) {
    mImage = std::move(image);
    mDeviceId = 0;
}

}  // namespace engine
