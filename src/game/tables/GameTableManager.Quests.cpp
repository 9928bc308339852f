#include "game/tables/GameTableManager.h"

#include "game/tables/QuestTables.h"
#include "game/tables/SkillTables.h"

namespace game {

void GameTableManager::LoadQuestTable() {
    AddTable<QuestTable>("quest.csv");
}

void GameTableManager::LoadSkillTable() {
    AddTable<SkillTable>("skill.csv");
    AddTable<SkillDirectingGroupTable>("skill_directinggroup.csv");
    AddTable<SkillDirectingTable>("skill_directing.csv");
}

}  // namespace game
