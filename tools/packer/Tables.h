#pragma once

#include <string>

#include "packer/Pack.h"

namespace packer {

// Adds the tables in `folder`, unless there are faults in them; those in its "builtin" folder are built into
// the app. A language without texts gets the English ones.
void AddTables(Pack& pack, const std::string& folder);

}  // namespace packer
