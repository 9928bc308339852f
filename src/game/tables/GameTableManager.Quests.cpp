#include "game/tables/GameTableManager.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/foundation/GenericExtensions.h"

namespace game {

void GameTableManager::LoadQuestTable() {
    AddTable<QuestTable>("quest.csv");
    WrapperQuestTable();
}

void GameTableManager::WrapperQuestTable() {
    mAchievements.Clear();
    mMissions.Clear();
    mMissionsGroup.Clear();
    for (const auto& [index, row] : RowsOf<QuestTable>()) {
        if (row->type == QuestType::Once) {
            mAchievements.Set(index, row);
        } else {
            mMissions.Set(index, row);
            SetAddMissionGroupList(row);
        }
    }
}

void GameTableManager::SetAddMissionGroupList(const Row<QuestTable>& table) {
    mMissionsGroup[table->group].push_back(table);
}

const TableRows<QuestTable>* GameTableManager::GetQuestTable(QuestType type) const {
    return type == QuestType::Once ? &mAchievements : type == QuestType::Daily ? &mMissions : nullptr;
}

RowList<QuestTable> GameTableManager::CreateDataQuestList(std::span<const int> haveGroupList,
                                                          engine::Random& random) const {
    RowList<QuestTable> quests;
    for (const auto& [group, missions] : mMissionsGroup) {
        if (std::ranges::find(haveGroupList, group) == haveGroupList.end())
            CreateRandomQuest(group, quests, random);
    }
    return quests;
}

void GameTableManager::CreateRandomQuest(int group, RowList<QuestTable>& quests,
                                         engine::Random& random) const {
    if (const RowList<QuestTable>* missions = mMissionsGroup.Find(group)) {
        quests.push_back(GetRandomItem(*missions, random));
    }
}

void GameTableManager::LoadSkillTable() {
    AddTable<SkillTable>("skill.csv");
    AddTable<SkillDirectingGroupTable>("skill_directinggroup.csv");
    AddTable<SkillDirectingTable>("skill_directing.csv");
    WrapperSkillTable();
}

void GameTableManager::WrapperSkillTable() {
    mSkillTable.Clear();
    for (const auto& [index, row] : RowsOf<SkillTable>()) {
        SkillWappingTable skill{*row, {}};
        switch (row->targetSubType) {
            case SkillTargetSubType::BlockSubType:
                skill.targetId = EnumParser(engine::EnumOf<BlockSubType>(), row->targetValue);
                break;
            case SkillTargetSubType::BlockMainType:
                skill.targetId = EnumParser(engine::EnumOf<BlockType>(), row->targetValue);
                break;
            default: skill.targetId = intParser(row->targetValue);
        }
        mSkillTable.Set(index, MakeRow(std::move(skill)));
    }
}

std::vector<int> GameTableManager::EnumParser(const engine::EnumInfo& type,
                                              std::span<const std::string> str) {
    std::vector<int> values;
    for (const std::string& name : str) {
        values.push_back(static_cast<int>(type.Find(engine::Trim(name)).value_or(0)));
    }
    return values;
}

std::vector<int> GameTableManager::intParser(std::span<const std::string> str) {
    std::vector<int> values;
    for (const std::string& text : str) values.push_back(engine::ReadNumber<int>(text).value_or(0));
    return values;
}

Row<SkillWappingTable> GameTableManager::GetSkillWappingTable(int index) const {
    return mSkillTable.Get(index);
}

}  // namespace game
