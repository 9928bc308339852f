#include "engine/core/DescribeClasses.h"
#include "game/board/elements/ObstacleBlock.h"

namespace game {

// Has to come down to an exit, where the board takes it (GoalBlockCollector).
class GoalCollectBlock final : public ObstacleBlock {
  public:
    DESCRIBE(GoalCollectBlock, ObstacleBlock)
};

static const engine::DescribedClasses<GoalCollectBlock> kClasses;

}  // namespace game
