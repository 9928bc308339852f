#include "game/tables/EventTables.h"

#include <algorithm>

#include "game/foundation/Singleton.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<int, RowList<QuestBaseTable>> bingoQuests;                   // by day
    engine::OrderedMap<std::int64_t, RowList<EventBingoRewardTable>> bingoRewards;  // by day
    int maxBingoDay = 0;
    RowList<EventWaffleTable> waffleRewards;
    RowList<EventWaffleGachaTable> waffleDraws;
    RowList<EventNightShiftTable> nightShift;
};

const TableFiles kFiles{
    TableOf<EventRunTable>("e_run.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventBoosterTable>("e_booster.csv", {{"bomb", "block.csv"}}),
    TableOf<QuestBaseTable>("e_bingo_quest.csv", {{"desc", "text_en.csv"},
                                                  {"target", "block.csv", {"targetType", "2"}},
                                                  {"target", "item.csv", {"subType", "GetMoney"}},
                                                  {"target", "item.csv", {"subType", "UseMoney"}}}),
    TableOf<EventBingoRewardTable>("e_bingo_reward.csv",
                                   {{"rewardId", "item.csv"}, {"questList", "e_bingo_quest.csv"}}),
    TableOf<EventWakeTable>("e_wake.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventRouletteTable>("e_roulette.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventMarble>("e_marble.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventMarbleBoard>("e_marble_board.csv", {{"itemId", "item.csv"}}),
    TableOf<EventFortuneTable>("e_fortune.csv", {{"gachaType", "gacha.csv:type"}, {"rewardId", "item.csv"}}),
    TableOf<EventCapsuleTable>("e_capsule.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventFloristTable>("e_florist.csv", {{"itemId", "item.csv"}}),
    TableOf<EventMagicpotTable>("e_magicpot.csv", {{"index", "gacha.csv:type"}}),
    TableOf<EventTreasureTable>("e_treasure.csv", {{"target", "block.csv"}, {"gachaType", "gacha.csv:type"}}),
    TableOf<EventNightShiftTable>("e_nightshift.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventNightShiftQuestTable>("e_nightshift_quest.csv", {{"target", "block.csv"},
                                                                  {"require", "as many as target"},
                                                                  {"rewardId", "item.csv"},
                                                                  {"rewardId", "as many as target"},
                                                                  {"rewardCount", "as many as target"}}),
    TableOf<EventWaffleTable>("e_waffle.csv", {{"rewardId", "item.csv"}}),
    TableOf<EventWaffleGachaTable>("e_waffle_gacha.csv", {{"index", "gacha.csv:type"}}),
    TableOf<EventBlockCollectTable>("e_block_collect.csv",
                                    {{"eventFx", "effect.csv"}, {"eventSprite", "sprites/{0}"}}),
};

}  // namespace

void LoadContentEventTable() {
    Derived::Instance().maxBingoDay = 0;
    kFiles.Load();
    WrappingBingoQuest();
    WrappingBingoReward();
    WrappingWaffle();
    WrappingNightShift();
}

void WrappingBingoQuest() {
    Derived& derived = Derived::Instance();
    derived.bingoQuests.Clear();
    for (const auto& [index, row] : RowsOf<QuestBaseTable>()) {
        derived.maxBingoDay = std::max<int>(derived.maxBingoDay, row->group);
        derived.bingoQuests[row->group].push_back(row);
    }
    for (auto& [day, list] : derived.bingoQuests) BingoQuestSorting(list);
}

void WrappingBingoReward() {
    auto& rewards = Derived::Instance().bingoRewards;
    rewards.Clear();
    for (const auto& [index, row] : RowsOf<EventBingoRewardTable>()) rewards[row->group].push_back(row);
    for (auto& [day, list] : rewards) BingoRewardSorting(list);
}

void WrappingWaffle() {
    Derived::Instance().waffleRewards = SortedRows(RowsOf<EventWaffleTable>(), &EventWaffleTable::index);
    Derived::Instance().waffleDraws =
        SortedRows(RowsOf<EventWaffleGachaTable>(), &EventWaffleGachaTable::index);
}

void WrappingNightShift() {
    Derived::Instance().nightShift = SortedRows(RowsOf<EventNightShiftTable>(), &EventNightShiftTable::index);
}

void BingoQuestSorting(RowList<QuestBaseTable>& questList) {
    SortRows(questList, &QuestBaseTable::index);
}

void BingoRewardSorting(RowList<EventBingoRewardTable>& questList) {
    SortRows(questList, &EventBingoRewardTable::rewardBox);
}

const RowList<QuestBaseTable>* GetBingoQuestTable(int group) {
    return Derived::Instance().bingoQuests.Find(group);
}

const RowList<EventBingoRewardTable>* GetBingoRewardTable(std::int64_t group) {
    return Derived::Instance().bingoRewards.Find(group);
}

const RowList<EventWaffleTable>& GetWaffleTable() {
    return Derived::Instance().waffleRewards;
}

const RowList<EventWaffleGachaTable>& GetWaffleGachaTable() {
    return Derived::Instance().waffleDraws;
}

const RowList<EventNightShiftTable>& GetNightShiftTable() {
    return Derived::Instance().nightShift;
}

int MaxBingoDay() {
    return Derived::Instance().maxBingoDay;
}

}  // namespace game::GameTableManager
