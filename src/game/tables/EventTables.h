#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "game/tables/BlockTables.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/QuestTables.h"
#include "game/tables/ShopTables.h"

namespace game {

ENUM(MarbleBoardCellType, START, FORWARD, BACK, DICE, SPECIAL, NORMAL)

// "e_run.csv"
struct EventRunTable {
    int index = 0;
    int step = 0;
    int stage = 0;
    int rewardId = 0;
    std::int64_t rewardCount = 0;
    DESCRIBE(EventRunTable, engine::NoBase, index, step, stage, rewardId, rewardCount)
};

// "e_booster.csv"
struct EventBoosterTable {
    int index = 0;
    int step = 0;
    int bombCount = 0;
    std::vector<int> bomb;
    DESCRIBE(EventBoosterTable, engine::NoBase, index, step, bombCount, bomb)
};

// "e_bingo_reward.csv"
struct EventBingoRewardTable {
    std::int16_t group = 0;
    int index = 0;
    int rewardId = 0;
    int rewardCount = 0;
    std::vector<int> questList;
    std::string rewardBox;
    DESCRIBE(EventBingoRewardTable, engine::NoBase, group, index, rewardId, rewardCount, questList, rewardBox)
};

// "e_wake.csv"
struct EventWakeTable {
    int index = 0;
    int requireCount = 0;
    int rewardId = 0;
    std::int64_t rewardCount = 0;
    DESCRIBE(EventWakeTable, engine::NoBase, index, requireCount, rewardId, rewardCount)
};

// "e_roulette.csv"
struct EventRouletteTable {
    int index = 0;
    int requireCount = 0;
    int rewardId = 0;
    std::int64_t rewardCount = 0;
    DESCRIBE(EventRouletteTable, engine::NoBase, index, requireCount, rewardId, rewardCount)
};

// "e_marble.csv"
struct EventMarble {
    int index = 0;
    int requireCount = 0;
    int rewardId = 0;
    int rewardCount = 0;
    DESCRIBE(EventMarble, engine::NoBase, index, requireCount, rewardId, rewardCount)
};

// "e_marble_board.csv"
struct EventMarbleBoard {
    MarbleBoardCellType cellType{};
    int index = 0;
    int parameter = 0;
    int itemId = 0;
    int count = 0;
    DESCRIBE(EventMarbleBoard, engine::NoBase, cellType, index, parameter, itemId, count)
};

// "e_fortune.csv"
struct EventFortuneTable {
    int index = 0;
    int gachaType = 0;  // group of GachaTable
    std::vector<int> rewardId;
    DESCRIBE(EventFortuneTable, engine::NoBase, index, gachaType, rewardId)
};

// "e_capsule.csv"
struct EventCapsuleTable {
    int index = 0;
    int rewardId = 0;
    int rewardCount = 0;
    DESCRIBE(EventCapsuleTable, engine::NoBase, index, rewardId, rewardCount)
};

// "e_florist.csv"
struct EventFloristTable {
    LimitDayType limitType{};
    int price = 0;
    int index = 0;
    int itemId = 0;
    int itemCount = 0;
    int limitCount = 0;
    DESCRIBE(EventFloristTable, engine::NoBase, limitType, price, index, itemId, itemCount, limitCount)
};

// "e_magicpot.csv"
struct EventMagicpotTable {
    int index = 0;
    int gachaPrice = 0;
    DESCRIBE(EventMagicpotTable, engine::NoBase, index, gachaPrice)
};

// "e_treasure.csv"
struct EventTreasureTable {
    int index = 0;
    int target = 0;
    int require = 0;
    int gachaType = 0;  // group of GachaTable
    DESCRIBE(EventTreasureTable, engine::NoBase, index, target, require, gachaType)
};

// "e_nightshift.csv"
struct EventNightShiftTable {
    std::int16_t requireCount = 0;
    int index = 0;
    int rewardId = 0;
    int rewardCount = 0;
    DESCRIBE(EventNightShiftTable, engine::NoBase, requireCount, index, rewardId, rewardCount)
};

// "e_nightshift_quest.csv"
struct EventNightShiftQuestTable {
    int index = 0;
    std::string text;
    std::vector<int> target;
    std::vector<int> require;
    std::vector<int> rewardId;
    std::vector<int> rewardCount;
    DESCRIBE(EventNightShiftQuestTable, engine::NoBase, index, text, target, require, rewardId, rewardCount)
};

// "e_waffle.csv"
struct EventWaffleTable {
    std::int16_t requireCount = 0;
    int index = 0;
    int rewardId = 0;
    int rewardCount = 0;
    DESCRIBE(EventWaffleTable, engine::NoBase, requireCount, index, rewardId, rewardCount)
};

// "e_waffle_gacha.csv"
struct EventWaffleGachaTable {
    int index = 0;
    int gachaPrice = 0;
    DESCRIBE(EventWaffleGachaTable, engine::NoBase, index, gachaPrice)
};

// "e_block_collect.csv"
struct EventBlockCollectTable {
    std::vector<BlockSubType> blockColors;
    int index = 0;
    int eventFx = 0;  // effect
    std::string eventSprite;
    int placementCount = 0;
    float spawnRate = 0;
    DESCRIBE(EventBlockCollectTable, engine::NoBase, blockColors, index, eventFx, eventSprite, placementCount,
             spawnRate)
};

namespace GameTableManager {

void LoadContentEventTable();
void WrappingBingoQuest();
void WrappingBingoReward();
void WrappingWaffle();
void WrappingNightShift();
void BingoQuestSorting(RowList<QuestBaseTable>& questList);
void BingoRewardSorting(RowList<EventBingoRewardTable>& questList);

// In the order in which they are shown.
const RowList<QuestBaseTable>* GetBingoQuestTable(int group);
const RowList<EventBingoRewardTable>* GetBingoRewardTable(std::int64_t group);
const RowList<EventWaffleTable>& GetWaffleTable();
const RowList<EventWaffleGachaTable>& GetWaffleGachaTable();
const RowList<EventNightShiftTable>& GetNightShiftTable();
int MaxBingoDay();

}  // namespace GameTableManager

}  // namespace game
