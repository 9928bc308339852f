#include "game/board/boosters/ShieldBooster.h"

#include "engine/core/Runtime.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/foundation/GenericExtensions.h"

namespace game {

void ShieldBooster::SetResolveData(PuzzleBoard& board, const std::vector<int>& tileIndx,
                                   const std::vector<int>& blockIndex, int tilesCount) {
    std::vector<Tile*> chosen;
    for (const int cell : tileIndx) AddIfNotContains(chosen, GetHitTile(board, cell));
    std::vector<Tile*> others;
    for (const int id : blockIndex) AddRangeNotContains(others, board.CollectTilesByID(id, true));
    std::erase_if(others, [&chosen](Tile* tile) { return Contains(chosen, tile); });
    while (!others.empty() && static_cast<int>(chosen.size()) < tilesCount) {
        Tile* tile = GetRandomItem(others, engine::Runtime::Get().random);
        RemoveIfContains(others, tile);
        chosen.push_back(tile);
    }
    mShieldTiles.assign(chosen.begin(), chosen.end());
}

void ShieldBooster::Resolve(int shieldCount, int effectIndex, engine::Callback callback) {
    for (const engine::Ref<Tile>& tile : mShieldTiles) {
        if (!tile) continue;
        tile->AddShield(shieldCount);
        tile->SetDamageEffect(effectIndex);
        tile->DamageEffectShow();
    }
    if (callback) callback();
}

}  // namespace game
