#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "game/tables/EventTables.h"
#include "game/tables/SortedRows.h"

namespace game {

void GameTableManager::LoadContentEventTable() {
    mMaxBingoDay = 0;
    AddTable<EventRunTable>("e_run.csv");
    AddTable<EventBoosterTable>("e_booster.csv");
    AddTable<QuestBaseTable>("e_bingo_quest.csv");
    AddTable<EventBingoRewardTable>("e_bingo_reward.csv");
    AddTable<EventWakeTable>("e_wake.csv");
    AddTable<EventRouletteTable>("e_roulette.csv");
    AddTable<EventMarble>("e_marble.csv");
    AddTable<EventMarbleBoard>("e_marble_board.csv");
    AddTable<EventFortuneTable>("e_fortune.csv");
    AddTable<EventCapsuleTable>("e_capsule.csv");
    AddTable<EventFloristTable>("e_florist.csv");
    AddTable<EventMagicpotTable>("e_magicpot.csv");
    AddTable<EventTreasureTable>("e_treasure.csv");
    AddTable<EventNightShiftTable>("e_nightshift.csv");
    AddTable<EventNightShiftQuestTable>("e_nightshift_quest.csv");
    AddTable<EventWaffleTable>("e_waffle.csv");
    AddTable<EventWaffleGachaTable>("e_waffle_gacha.csv");
    AddTable<EventBlockCollectTable>("e_block_collect.csv");
    WrappingBingoQuest();
    WrappingBingoReward();
    WrappingWaffle();
    WrappingNightShift();
}

void GameTableManager::WrappingBingoQuest() {
    mDayBingoQuest.Clear();
    for (const auto& [index, row] : RowsOf<QuestBaseTable>()) {
        mMaxBingoDay = std::max<int>(mMaxBingoDay, row->group);
        mDayBingoQuest[row->group].push_back(row);
    }
    for (auto& [day, list] : mDayBingoQuest) BingoQuestSorting(list);
}

void GameTableManager::WrappingBingoReward() {
    mDayBingoReward.Clear();
    for (const auto& [index, row] : RowsOf<EventBingoRewardTable>())
        mDayBingoReward[row->group].push_back(row);
    for (auto& [day, list] : mDayBingoReward) BingoRewardSorting(list);
}

void GameTableManager::WrappingWaffle() {
    mWaffleAddRewardTabls = SortedRows(RowsOf<EventWaffleTable>(), &EventWaffleTable::index);
    mWaffleGachaRewardTabls = SortedRows(RowsOf<EventWaffleGachaTable>(), &EventWaffleGachaTable::index);
}

void GameTableManager::WrappingNightShift() {
    mLightShiftAddRewardTabls = SortedRows(RowsOf<EventNightShiftTable>(), &EventNightShiftTable::index);
}

void GameTableManager::BingoQuestSorting(RowList<QuestBaseTable>& questList) {
    SortRows(questList, &QuestBaseTable::index);
}

void GameTableManager::BingoRewardSorting(RowList<EventBingoRewardTable>& questList) {
    SortRows(questList, &EventBingoRewardTable::rewardBox);
}

const RowList<QuestBaseTable>* GameTableManager::GetBingoQuestTable(int group) const {
    return mDayBingoQuest.Find(group);
}

const RowList<EventBingoRewardTable>* GameTableManager::GetBingoRewardTable(std::int64_t group) const {
    return mDayBingoReward.Find(group);
}

}  // namespace game
