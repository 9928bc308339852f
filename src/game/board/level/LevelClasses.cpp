#include "engine/core/DescribeClasses.h"
#include "game/board/level/Level.h"

// The classes that a level file can name.

namespace game {
namespace {

const engine::DescribedClasses<LevelTile, ColorTile, SpecialTile, RainbowTile, ObstacleTile, TrainHeadTile,
                               TrainRailTile, CollectTile, PartitionTile, HoleTile>
    kTiles;
const engine::DescribedClasses<Goal, ReachScoreGoal, CollectBlockGoal, CollectColorBlockGoal,
                               CollectSpecialBlockGoal, CollectRainbowBlockGoal, CollectObstacleBlockGoal,
                               DestroyAllProliferationGoal>
    kGoals;
const engine::DescribedClasses<LevelSpawner, DynamicLevelSpawner, ColorLevelSpawner, AssignmentLevelSpawner,
                               ClimbLevelSpawner, GeneratorLevelSpawner, RandomLevelSpawner,
                               ProliferationLevelSpawner, TrainRailLevelSpawner>
    kSpawners;
const engine::DescribedClasses<Level> kLevel;

}  // namespace
}  // namespace game
