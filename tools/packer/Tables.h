#pragma once

#include <set>
#include <string>

#include "game/tables/TableCheck.h"
#include "packer/Pack.h"

namespace packer {

// The tables in `folder`, by name. With `pack` it refuses what no table can be read from.
game::TableTexts ReadTables(const std::string& folder, Pack* pack);

// Adds the tables of `folder`, unless there are faults in them; those in its "builtin" folder are built into
// the app. A language that lacks texts gets the English ones, with a warning if it has others. Also warns of
// stages and levels that nobody comes to play.
void AddTables(Pack& pack, const std::string& folder, game::TableTexts tables, const std::set<int>& levels);

// The same without the mercy: false, and a line for each language that lacks a text.
bool HasAllTranslations(const std::string& folder);

}  // namespace packer
