#pragma once

#include <set>
#include <string>

#include "packer/Pack.h"

namespace packer {

// Adds the tables in `folder`, unless there are faults in them; those in its "builtin" folder are built into
// the app. A language that lacks texts gets the English ones, with a warning if it has others. Also warns of
// stages and levels that nobody comes to play.
void AddTables(Pack& pack, const std::string& folder, const std::set<int>& levels);

// The same without the mercy: false, and a line for each language that lacks a text.
bool HasAllTranslations(const std::string& folder);

}  // namespace packer
