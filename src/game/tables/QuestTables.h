#pragma once

#include <cstdint>
#include <span>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "engine/core/Random.h"
#include "game/tables/GameTableManager.h"

namespace game {

ENUM(QuestType, Daily, Once, MAX)

ENUM(QuestSubType, None, Attend, Ceremony, GetMoney, UseMoney, Destroy, DestroyBomb, DestroyObstacle,
     DailyComplete, Advertisement)

// "e_bingo_quest.csv"
struct QuestBaseTable {
    QuestSubType subType{};
    std::int16_t group = 0;
    std::int16_t targetType = 0;
    int index = 0;
    int target = 0;
    int desc = 0;  // text
    int require = 0;
    DESCRIBE(QuestBaseTable, engine::NoBase, subType, group, targetType, index, target, desc, require)
};

// "quest.csv"
struct QuestTable : QuestBaseTable {
    QuestType type{};
    std::int16_t sortTop = 0;
    int next = 0;
    int step = 0;
    int name = 0;  // text
    int rewardId = 0;
    int rewardcount = 0;
    DESCRIBE(QuestTable, QuestBaseTable, type, sortTop, next, step, name, rewardId, rewardcount)
};

namespace GameTableManager {

void LoadQuestTable();
void WrapperQuestTable();
void SetAddMissionGroupList(const Row<QuestTable>& table);

const TableRows<QuestTable>* GetQuestTable(QuestType type);
// A random mission from each group of which the player has none.
RowList<QuestTable> CreateDataQuestList(std::span<const int> haveGroupList, engine::Random& random);
void CreateRandomQuest(int group, RowList<QuestTable>& quests, engine::Random& random);
int GetMissionGroupCount();

}  // namespace GameTableManager

}  // namespace game
