#include "engine/render/Texture.h"

#include <algorithm>
#include <utility>

#include "engine/render/GraphicsDevice.h"

namespace engine {

Texture::Texture(Image image, std::string name, TextureOptions options)
    : mName(std::move(name)), mOptions(options), mImage(std::move(image)), mChanged{0, mImage.height} {}

Texture::~Texture() {
    if (GraphicsDevice::Exists()) GraphicsDevice::Get().Forget(*this);
}

void Texture::SetPixels(Image image) {
    mImage = std::move(image);
    mChanged = {0, mImage.height};
}

Image& Texture::ChangeRows(int top, int count) {
    mChanged = mChanged.IsEmpty() ? Rows{top, top + count}
                                  : Rows{std::min(mChanged.top, top), std::max(mChanged.bottom, top + count)};
    return mImage;
}

void Texture::NoteUploaded() {
    mChanged = {};
    if (!mOptions.keepsPixels) mImage.pixels = {};
}

}  // namespace engine
