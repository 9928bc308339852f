#pragma once

#include <string>

#include "packer/Pack.h"

namespace packer {

// Reads the levels of the data folder, text maps, and adds them as JSON.
void AddLevels(Pack& pack, const std::string& data);

}  // namespace packer
