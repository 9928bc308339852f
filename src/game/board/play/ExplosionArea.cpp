#include "game/board/play/ExplosionArea.h"

#include "game/board/level/Level.h"

namespace game {

std::vector<std::pair<int, int>> GetExplosionArea(const Level& level, const BlockExplodeRangeData& range,
                                                  int x, int y) {
    std::vector<std::pair<int, int>> cells;
    for (const engine::Vector4& rectangle : range.coordinate1) {
        const engine::Vector4 bounds = level.GetGridCoordinate(rectangle, x, y);
        for (int column = static_cast<int>(bounds.x); column < static_cast<int>(bounds.y); ++column) {
            for (int row = static_cast<int>(bounds.z); row < static_cast<int>(bounds.w); ++row) {
                cells.emplace_back(column, row);
            }
        }
    }
    for (const engine::Vector2& offset : range.coordinate2) {
        cells.emplace_back(x + static_cast<int>(offset.x), y + static_cast<int>(offset.y));
    }
    return cells;
}

}  // namespace game
