#pragma once

#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"

namespace engine {

// What stands in a .font file, as JSON: the first font that has a character draws it.
struct FontList {
    struct File {
        std::string file;  // beside this one
        int face = 0;      // in a file that holds several
        DESCRIBE(File, NoBase, file, face)
    };

    std::vector<File> files;
    DESCRIBE(FontList, NoBase, files)
};

}  // namespace engine
