#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

// The texts of table files by name: "block.csv"; those built into the app as "builtin/sound.csv".
using TableFiles = std::map<std::string, std::string>;

// What is wrong with the tables, one line for each fault: file, row, column. The game itself reads over such
// faults; this is for whoever packs them.
std::vector<std::string> CheckTables(const TableFiles& files);

}  // namespace game
