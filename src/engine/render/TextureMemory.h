#pragma once

#include <cstddef>

namespace engine {

// The bytes of all textures, whether they lie here or in the graphics device.
std::size_t SizeOfAllTextures();

}  // namespace engine
