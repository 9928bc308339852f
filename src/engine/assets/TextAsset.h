#pragma once

#include <string>

namespace engine {

// A table, level, subtitle or other text, as the bytes of its file.
struct TextAsset {
    std::string bytes;
};

}  // namespace engine
