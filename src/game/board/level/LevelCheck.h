#pragma once

#include <string>
#include <vector>

namespace game {

class Level;

// Lists oddities of a playable level, for people who build levels.
std::vector<std::string> FindOddities(const Level& level);

}  // namespace game
