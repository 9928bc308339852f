#pragma once

#include <string>
#include <vector>

namespace game {

class Level;

// What is odd about a level that can be played: for those who build one.
std::vector<std::string> FindOddities(const Level& level);

}  // namespace game
