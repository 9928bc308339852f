#include <SDL.h>
#include <SDL_image.h>

#include <cstring>
#include <memory>
#include <string_view>

#include "engine/render/Texture.h"

namespace engine {
namespace {

constexpr int kLargestSide = 8192;  // no phone takes more, and a broken file must not take all memory

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// The picture as SDL sees it, without a copy.
Surface Wrap(const Image& image) {
    return Surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(image.pixels.data()),
                                                      image.width, image.height, 32, image.width * 4,
                                                      SDL_PIXELFORMAT_RGBA32));
}

// A file in memory that grows as it is written.
struct MemoryFile {
    std::vector<std::uint8_t>& bytes;
    std::size_t position = 0;
    SDL_RWops operations{};

    explicit MemoryFile(std::vector<std::uint8_t>& file) : bytes(file) {
        bytes.clear();
        operations.hidden.unknown.data1 = this;
        operations.size = [](SDL_RWops* self) { return static_cast<Sint64>(Of(self).bytes.size()); };
        operations.seek = [](SDL_RWops* self, Sint64 offset, int from) {
            MemoryFile& file = Of(self);
            const std::size_t origin = from == RW_SEEK_SET   ? 0
                                       : from == RW_SEEK_CUR ? file.position
                                                             : file.bytes.size();
            file.position = origin + static_cast<std::size_t>(offset);
            return static_cast<Sint64>(file.position);
        };
        operations.read = [](SDL_RWops*, void*, std::size_t, std::size_t) { return std::size_t{0}; };
        operations.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
            MemoryFile& file = Of(self);
            const std::size_t end = file.position + size * count;
            if (file.bytes.size() < end) file.bytes.resize(end);
            std::memcpy(file.bytes.data() + file.position, data, size * count);
            file.position = end;
            return count;
        };
        operations.close = [](SDL_RWops*) { return 0; };
    }
    static MemoryFile& Of(SDL_RWops* self) { return *static_cast<MemoryFile*>(self->hidden.unknown.data1); }
};

}  // namespace

Image Image::Filled(int width, int height, std::uint32_t rgba) {
    Image image{width, height, {}};
    image.pixels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    for (std::size_t i = 0; i < image.pixels.size(); ++i) {
        image.pixels[i] = static_cast<std::uint8_t>(rgba >> (24 - 8 * (i % 4)));
    }
    return image;
}

Image Image::Checks() {
    constexpr int kSide = 8;
    Image checks{kSide, kSide, {}};
    for (int i = 0; i < kSide * kSide; ++i) {
        const bool isPink = (i / 2 + i / kSide / 2) % 2 == 0;
        checks.pixels.insert(checks.pixels.end(),
                             {255, static_cast<std::uint8_t>(isPink ? 0 : 255), 255, 255});
    }
    return checks;
}

bool Image::ReadSize(std::span<const std::uint8_t> file, Image& image) {
    constexpr std::string_view kStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
    if (file.size() < kStart.size() + 8 || std::memcmp(file.data(), kStart.data(), kStart.size()) != 0) {
        return false;
    }
    const auto read = [&file](std::size_t at) {
        return file[at] << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
    };
    image.width = read(kStart.size());
    image.height = read(kStart.size() + 4);
    const auto isSound = [](int side) { return side > 0 && side <= kLargestSide; };
    return isSound(image.width) && isSound(image.height);
}

Error Image::Decode(std::span<const std::uint8_t> file, Image& image) {
    static const int kFormats = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);  // once, on any thread
    static_cast<void>(kFormats);
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
    if (!loaded) return {std::string("not a picture: ") + IMG_GetError()};
    if (loaded->w > kLargestSide || loaded->h > kLargestSide) return {"a picture that is too large"};
    const Surface converted(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!converted) return {SDL_GetError()};
    image = {converted->w, converted->h, {}};
    const std::size_t rowSize = static_cast<std::size_t>(image.width) * 4;
    image.pixels.resize(rowSize * static_cast<std::size_t>(image.height));
    for (int y = 0; y < image.height; ++y) {
        std::memcpy(image.At(0, y),
                    static_cast<const std::uint8_t*>(converted->pixels) + y * converted->pitch, rowSize);
    }
    return {};
}

Error Image::EncodePng(std::vector<std::uint8_t>& file) const {
    MemoryFile memory(file);
    return IMG_SavePNG_RW(Wrap(*this).get(), &memory.operations, 0) == 0 ? Error{} : Error{IMG_GetError()};
}

Error Image::EncodeJpeg(int quality, std::vector<std::uint8_t>& file) const {
    MemoryFile memory(file);
    return IMG_SaveJPG_RW(Wrap(*this).get(), &memory.operations, 0, quality) == 0 ? Error{}
                                                                                  : Error{IMG_GetError()};
}

}  // namespace engine
