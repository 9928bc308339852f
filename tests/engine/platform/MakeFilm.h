#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// A film of these pictures, all of the same even size. Its sound is a tone in every second second: silent in
// the first one, to be heard in the next.
std::string MakeFilm(const std::vector<Image>& pictures, int perSecond, bool hasSound,
                     bool isStreamed = false);

}  // namespace engine
