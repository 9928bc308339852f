#include "game/board/elements/SpecialBomb.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/play/ExplosionArea.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleYieldInstruction.h"
#include "game/foundation/GenericExtensions.h"
#include "game/tables/GameTableManager.h"

namespace game {
namespace {

constexpr float kFuseSeconds = 0.075f;

const engine::DescribedClasses<SpecialBomb> kClasses;

}  // namespace

std::vector<Tile*> SpecialBomb::Explode(bool isHandleMatches) {
    std::vector<Tile*> taken = SpecialBlock::Explode(isHandleMatches);
    AddIfNotContains(taken, this);
    const auto range = GameTableManager::GetNullableData<BlockExplodeRangeData>(TileData.explodeRange);
    if (!range || !Board || !Board->CurrentLevel()) return taken;

    std::vector<Tile*> walls;
    for (const auto& [x, y] : GetExplosionArea(*Board->CurrentLevel(), *range, mX, mY)) {
        AddIfNotContains(taken, Board->GetSpecialExplodeTile(x, y, TileData.explodeType));
        for (Tile* wall : Board->GetGeneralExplodePartition(x, y, GetDirection(this, x, y))) {
            AddIfNotContains(walls, wall);
        }
    }
    for (Tile* wall : walls) AddIfNotContains(taken, wall);
    return taken;
}

BombShake SpecialBomb::GetExplosionShake() const {
    switch (GetBlockSubType()) {
        case BlockSubType::SmallBomb: return {14, 65};
        case BlockSubType::MiddleBomb: return {15, 70};
        case BlockSubType::LargeBomb: return {16, 75};
        default: return {};
    }
}

engine::Routine SpecialBomb::Explode(bool isHandleMatches, ExplodeTiles explodeTiles) {
    const engine::Ref<SpecialBomb> self(this);
    PlayExplosionReady();
    Take(Explode(isHandleMatches), *explodeTiles);
    const float delay = Board->CurrentlyAwarding() ? Board->AwardedExplodeDelayTime : kFuseSeconds;
    co_await PuzzleYieldInstruction::WaitUnlessSkiped(Board, delay);
    if (self) PlayExplosionDelay();
}

}  // namespace game
