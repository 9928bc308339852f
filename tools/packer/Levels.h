#pragma once

#include <set>
#include <string>

#include "packer/Pack.h"

namespace packer {

// Reads the levels of the data folder, text maps, and adds them as JSON. Returns their numbers.
std::set<int> AddLevels(Pack& pack, const std::string& data);

}  // namespace packer
