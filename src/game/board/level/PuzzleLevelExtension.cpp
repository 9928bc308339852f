#include "game/board/level/PuzzleLevelExtension.h"

#include <algorithm>

#include "engine/core/Runtime.h"

namespace game {

Row<BlockData> GetBlockData(const LevelTile* tile) {
    return tile ? GameTableManager::GetBlockData(tile->index) : nullptr;
}

bool IsRandomTileColor(const LevelTile* tile) {
    const auto* colored = dynamic_cast<const ColorTile*>(tile);
    return colored && colored->color == BlockColor::Random;
}

bool IsEqualTileColor(const LevelTile* toTile, const LevelTile* fromTile) {
    const auto* to = dynamic_cast<const ColorTile*>(toTile);
    const auto* from = dynamic_cast<const ColorTile*>(fromTile);
    return to && from && to->color == from->color && to->color != BlockColor::Random;
}

BlockColor DrawColor(const Level& level, const std::vector<BlockColor>& eligible) {
    const std::vector<BlockColor>& colors = eligible.empty() ? level.availableColors : eligible;
    return colors.empty() ? BlockColor::None : engine::Runtime::Get().random.Pick(colors);
}

bool Contains(const std::vector<LevelSpawnerData>& spawners, int tileIndex) {
    return Find(spawners, tileIndex) >= 0;
}

void AddIfNotContains(std::vector<LevelSpawnerData>& spawners, LevelSpawnerData data) {
    if (!Contains(spawners, data.tileIndex)) spawners.push_back(data);
}

bool Remove(std::vector<LevelSpawnerData>& spawners, int tileIndex) {
    const int position = Find(spawners, tileIndex);
    if (position < 0) return false;
    spawners.erase(spawners.begin() + position);
    return true;
}

int Find(const std::vector<LevelSpawnerData>& spawners, int tileIndex) {
    const auto found = std::ranges::find(spawners, tileIndex, &LevelSpawnerData::tileIndex);
    return found == spawners.end() ? -1 : static_cast<int>(found - spawners.begin());
}

}  // namespace game
