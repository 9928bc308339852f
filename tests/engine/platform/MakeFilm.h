#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

// A film of these pictures, all of the same even size, with a tone as long as it is.
std::shared_ptr<const std::string> MakeFilm(const std::vector<Image>& pictures, int perSecond, bool hasSound);

}  // namespace engine
