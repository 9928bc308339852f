#include "game/board/elements/RailItemBlock.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

const engine::DescribedClasses<RailItemBlock> kClasses;

}  // namespace

std::vector<Tile*> RailItemBlock::Explode(bool isHandleMatches) {
    if (!Board->CurrentlyAwarding()) Board->GetEvent<TrainRailItemCollect>()->Raise(Object().InstanceId());
    return ObstacleBlock::Explode(isHandleMatches);
}

}  // namespace game
