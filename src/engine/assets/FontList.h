#pragma once

#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"

namespace engine {

// What stands in a .font file, as JSON: the first font that has a character draws it.
struct FontList {
    std::vector<std::string> files;  // beside this one
    DESCRIBE(FontList, NoBase, files)
};

}  // namespace engine
