#include "game/tables/QuestTables.h"

#include "game/foundation/GenericExtensions.h"
#include "game/foundation/Singleton.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    TableRows<QuestTable> achievements, missions;
    engine::OrderedMap<int, RowList<QuestTable>> missionsByGroup;
};

const TableFiles kFiles{
    TableOf<QuestTable>("quest.csv", {{"next", "quest.csv"},
                                      {"name", "text_en.csv"},
                                      {"desc", "text_en.csv"},
                                      {"target", "block.csv", {"targetType", "2"}},
                                      {"target", "item.csv", {"subType", "GetMoney"}},
                                      {"target", "item.csv", {"subType", "UseMoney"}},
                                      {"rewardId", "item.csv"}}),
};

}  // namespace

void LoadQuestTable() {
    kFiles.Load();
    WrapperQuestTable();
}

void WrapperQuestTable() {
    auto& [achievements, missions, missionsByGroup] = Derived::Instance();
    achievements.Clear();
    missions.Clear();
    missionsByGroup.Clear();
    for (const auto& [index, row] : RowsOf<QuestTable>()) {
        if (row->type == QuestType::Once) {
            achievements.Set(index, row);
        } else {
            missions.Set(index, row);
            SetAddMissionGroupList(row);
        }
    }
}

void SetAddMissionGroupList(const Row<QuestTable>& table) {
    Derived::Instance().missionsByGroup[table->group].push_back(table);
}

const TableRows<QuestTable>* GetQuestTable(QuestType type) {
    Derived& derived = Derived::Instance();
    return type == QuestType::Once    ? &derived.achievements
           : type == QuestType::Daily ? &derived.missions
                                      : nullptr;
}

RowList<QuestTable> CreateDataQuestList(std::span<const int> haveGroupList, engine::Random& random) {
    RowList<QuestTable> quests;
    for (const auto& [group, missions] : Derived::Instance().missionsByGroup) {
        if (std::ranges::find(haveGroupList, group) == haveGroupList.end())
            CreateRandomQuest(group, quests, random);
    }
    return quests;
}

void CreateRandomQuest(int group, RowList<QuestTable>& quests, engine::Random& random) {
    if (const RowList<QuestTable>* missions = Derived::Instance().missionsByGroup.Find(group)) {
        quests.push_back(GetRandomItem(*missions, random));
    }
}

int GetMissionGroupCount() {
    return static_cast<int>(Derived::Instance().missionsByGroup.size());
}

}  // namespace game::GameTableManager
