#pragma once

#include <string>

#include "packer/Pack.h"

namespace packer {

// Renders the drawings of the art kit in `folder` and adds them as sheets and textures. `icons` is the folder
// of the icon set; without one all is small and quick, and plain discs stand in for its pictures.
void AddArt(Pack& pack, const std::string& folder, const std::string& icons);

// Where a drawing lies in the cache once it was rendered. All of them lie in one folder.
std::string DrawingName(const std::string& name);

}  // namespace packer
