#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/assets/SpriteSheet.h"
#include "engine/core/Error.h"
#include "engine/render/Texture.h"

namespace packer {

// A picture on its way into a sheet, with its measures in design units.
struct SheetEntry {
    engine::SheetFile::Picture picture;  // all but its frame and trimming
    engine::Image image{};
    bool keepsMargins = false;  // pictures that stretch or repeat
};

// Puts pictures side by side into one texture, each with a margin that repeats its edge, so that neighbours
// never shine through. Says in `pictures` where they lie.
engine::Error MakeSheet(const std::vector<SheetEntry>& entries, engine::Image& texture,
                        std::vector<engine::SheetFile::Picture>& pictures);

}  // namespace packer
