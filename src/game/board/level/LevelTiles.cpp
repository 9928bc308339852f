#include "game/board/level/LevelTiles.h"

#include <algorithm>

#include "game/board/level/Level.h"
#include "game/tables/BlockTables.h"

namespace game {

bool LevelTile::IsDynamic() const {
    const auto* rail = dynamic_cast<const TrainRailTile*>(this);
    return rail && rail->isDynamic;
}

bool CollectTile::IsCollectInRange(int tileIndex, const Level& level) const {
    const Row<BlockData> row = GameTableManager::GetBlockData(index);
    if (!row || tileIndex < 0) return false;
    const auto range = GameTableManager::GetNullableData<BlockExplodeRangeData>(row->explodeRange);
    if (!range) return false;
    return std::ranges::any_of(range->coordinate2, [&](engine::Vector2 offset) {
        return level.GetCoord(x + static_cast<int>(offset.x), y + static_cast<int>(offset.y)) == tileIndex;
    });
}

}  // namespace game
