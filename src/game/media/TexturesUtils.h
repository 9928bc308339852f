#pragma once

#include "engine/render/Texture.h"

namespace game::TexturesUtils {

// A new texture: the first one with the other painted over it. The place counts from the lower left corner.
// Nothing if one of them is missing, or gave up its pixels when it was drawn.
engine::TextureRef MergeTextures(const engine::Texture* src, const engine::Texture* overlay, int startX,
                                 int startY);

}  // namespace game::TexturesUtils
