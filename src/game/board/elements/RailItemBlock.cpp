#include "game/board/elements/RailItemBlock.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const engine::DescribedClasses<RailItemBlock> kClasses;

}  // namespace

void RailItemBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    if (isExplosion && Board && !Board->CurrentlyAwarding()) {
        Board->GetEvent<TrainRailItemCollect>()->Raise(Object().InstanceId());
    }
    ObstacleBlock::Destroy(isExplosion, isScore);
}

}  // namespace game
