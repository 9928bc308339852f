#pragma once

#include <utility>
#include <vector>

namespace game {

class Level;
struct BlockExplodeRangeData;

// The cells that an explosion at (x, y) covers, as its row in the table of ranges says: first its rectangles,
// each column by column, then its single cells. Some may lie outside the board, and some may come twice.
std::vector<std::pair<int, int>> GetExplosionArea(const Level& level, const BlockExplodeRangeData& range,
                                                  int x, int y);

}  // namespace game
