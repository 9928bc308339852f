#include "game/board/boosters/BombBooster.h"

#include <algorithm>

#include "game/board/level/Level.h"
#include "game/board/play/ExplosionArea.h"
#include "game/board/play/GeneratedExplosions.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/foundation/GenericExtensions.h"
#include "game/tables/GameTableManager.h"

namespace game {

std::vector<Tile*> BombBooster::GetExplosiveArea(const PuzzleBoard& board, int x, int y, int rangeID) {
    std::vector<Tile*> area;
    const auto range = GameTableManager::GetNullableData<BlockExplodeRangeData>(rangeID);
    if (!range || !board.CurrentLevel()) return area;
    for (const auto& [cellX, cellY] : GetExplosionArea(*board.CurrentLevel(), *range, x, y)) {
        AddIfNotContains(area, board.GetSpecialExplodeTile(cellX, cellY, ExplodeType::General));
        const BlockAnchor direction = GetDirection(x, y, cellX, cellY);
        AddRangeNotContains(area, board.GetGeneralExplodePartition(cellX, cellY, direction));
    }
    return area;
}

std::vector<Tile*> BombBooster::GetExplosiveArea(const PuzzleBoard& board, const std::vector<int>& cells,
                                                 int explodeRange) {
    std::vector<Tile*> area;
    const Level* level = board.CurrentLevel();
    for (const int cell : cells) {
        if (!level || !level->IsInOfRange(cell)) continue;
        const auto [x, y] = level->PlaceOf(cell);
        AddRangeNotContains(area, GetExplosiveArea(board, x, y, explodeRange));
    }
    return area;
}

void BombBooster::SetResolveData(PuzzleBoard& board, const std::vector<int>& tileArray, int rangeID,
                                 int effectIndex) {
    const std::vector<Tile*> area = GetExplosiveArea(board, tileArray, rangeID);
    mExplosionTiles.assign(area.begin(), area.end());
    for (Tile* tile : area) {
        if (tile->IsPartition() || tile->HasFlag(TileFlags::ExplodeLocked)) continue;
        tile->SetDamageEffect(effectIndex);
        tile->ExplodeLocked();
    }
}

void BombBooster::Resolve(PuzzleBoard& board, int explodeCount, engine::Callback callback) {
    if (!mExplosionTiles.empty()) {
        board.Generated().ExplodeGeneratedBooster(mExplosionTiles, 0.1f, std::max(1, explodeCount), false,
                                                  std::move(callback));
    } else if (callback) {
        callback();
    }
}

}  // namespace game
