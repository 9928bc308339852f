#include "game/tables/GameTableManager.h"

#include "game/tables/StageTables.h"

namespace game {

void GameTableManager::LoadStageTable() {
    AddTable<StageMapTable>("stage.csv");
    AddTable<StageScheduleTable>("stage_schedule.csv");
    AddTable<NormalStageTable>("stage_normal.csv");
    AddTable<SpecialStageTable>("stage_special.csv");
    AddTable<ChallengeSchedule>("special_schedule.csv");
    AddTable<ChallengeRankingRward>("stage_special_reward.csv");
    AddTable<StageRewardTable>("stage_reward.csv");
}

}  // namespace game
