#include "game/tables/GameTableManager.h"

#include "engine/core/Runtime.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableHost.h"

namespace game {

void GameTableManager::LoadStageTable() {
    AddTable<StageMapTable>("stage.csv");
    AddTable<StageScheduleTable>("stage_schedule.csv");
    AddTable<NormalStageTable>("stage_normal.csv");
    AddTable<SpecialStageTable>("stage_special.csv");
    AddTable<ChallengeSchedule>("special_schedule.csv");
    AddTable<ChallengeRankingRward>("stage_special_reward.csv");
    AddTable<StageRewardTable>("stage_reward.csv");
    StageTableWrapping();
    NormalMaxStageSchedualeWrapping();
    StageRewardWrapping();
}

void GameTableManager::StageTableWrapping() {
    mRankingRwardList = SortedRows(RowsOf<ChallengeRankingRward>(), &ChallengeRankingRward::index);
}

void GameTableManager::NormalMaxStageSchedualeWrapping() {
    mNormalMaxStageSchedualeList = SortedRows(RowsOf<StageScheduleTable>(), &StageScheduleTable::openTime);
}

void GameTableManager::StageRewardWrapping() {
    mStageRewardList = SortedRows(RowsOf<StageRewardTable>(), &StageRewardTable::stageIndex);
}

int GameTableManager::GetStartStage() const {
    const bool isSet = SystemConf && !SystemConf->mainStageRange.empty();
    return isSet ? SystemConf->mainStageRange[0] : TableHost::Get().GetStartStageIndex();
}

int GameTableManager::GetNormalMaxStage() const {
    const bool isSet = SystemConf && SystemConf->mainStageRange.size() >= 2;
    return isSet ? SystemConf->mainStageRange[1] : TableHost::Get().GetStartStageIndex();
}

std::int16_t GameTableManager::GetMaxStageIndex() const {
    const std::int64_t now = engine::Runtime::Get().clock.UtcSeconds();
    int open = GetNormalMaxStage();  // until the first opens, the whole range is
    for (const Row<StageScheduleTable>& row : mNormalMaxStageSchedualeList) {
        if (now < row->openTime) break;
        open = row->openStage;
    }
    return static_cast<std::int16_t>(open);
}

std::int16_t GameTableManager::GetStageRewardStage() const {
    if (mStageRewardList.empty()) return 0;
    const int last = TableHost::Get().GetClearGachaStage();
    for (const Row<StageRewardTable>& row : mStageRewardList) {
        if (row->stageIndex > last) return row->stageIndex;
    }
    return mStageRewardList.back()->stageIndex;
}

Row<StageTableBase> GameTableManager::GetStageTable(StageModeType type, int index) const {
    switch (type) {
        case StageModeType::Normal: return FindNullableData<NormalStageTable>(index);
        case StageModeType::Challenge: return FindNullableData<SpecialStageTable>(index);
        default: return nullptr;
    }
}

}  // namespace game
