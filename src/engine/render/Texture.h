#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Error.h"

namespace engine {

// A picture in memory: rows from the top, four bytes a pixel (red, green, blue, alpha, not premultiplied).
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    // png, jpeg or webp. Safe on any thread.
    static Error Decode(std::span<const std::uint8_t> file, Image& image);
    Error EncodePng(std::vector<std::uint8_t>& file) const;
    Error EncodeJpeg(int quality, std::vector<std::uint8_t>& file) const;
};

// A picture that can be drawn. It reaches the graphics device when it is first drawn, so without a window it
// costs no more than its own pixels.
class Texture {
  public:
    explicit Texture(Image image, std::string name = {});
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    const std::string& Name() const { return mName; }
    int Width() const { return mImage.width; }
    int Height() const { return mImage.height; }

    const Image& Pixels() const { return mImage; }
    void SetPixels(Image image);  // may change the size

  private:
    friend class GraphicsDevice;

    std::string mName;
    Image mImage;
    mutable std::uint32_t mDeviceId = 0;  // 0: the device doesn't know the present pixels
};

using TextureRef = std::shared_ptr<Texture>;

}  // namespace engine
