#pragma once

#include <set>
#include <string>
#include <vector>

#include "game/tables/TableCheck.h"

namespace packer {

// A stage is rows in several tables. Names what lacks one that nothing refers to, so that nobody would come
// to play it: a line each.
std::vector<std::string> FindForgottenStages(const game::TableTexts& tables, const std::set<int>& levels);

}  // namespace packer
