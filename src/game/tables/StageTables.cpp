#include "game/tables/StageTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<StageMapTable, StageScheduleTable, NormalStageTable, SpecialStageTable,
                               ChallengeSchedule, ChallengeRankingRward, StageRewardTable, RequireTable>
    kClasses;

}  // namespace
}  // namespace game
