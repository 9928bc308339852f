#pragma once

#include <cstdint>
#include <optional>
#include <span>

namespace engine {

// What the first bytes of a picture file say, so that nothing is decoded that would take all memory.
struct PictureHeader {
    enum class Kind { Png, Jpeg, Webp } kind;
    int width, height;
};

// Nothing if it is no picture of these kinds.
std::optional<PictureHeader> ReadPictureHeader(std::span<const std::uint8_t> file);

}  // namespace engine
