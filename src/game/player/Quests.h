#pragma once

#include <cstdint>

#include "game/tables/QuestTables.h"

namespace game {
struct QuestApiData;
}

// The quests of the day as they are stored: one of each group, drawn anew every midnight. QuestManager
// decides what counts for them.
namespace game::CachingManager {

void QuestInfoExpireRefrsh();
void CreateMissionQuest(std::int64_t time);  // a new day's, which end at that time
void CreateSubQuest();                       // for groups that have none
void CreateQuest(const RowList<QuestTable>& questMissionTabls);
QuestApiData CreateApiData(int index);

// A quest that isn't there changes nothing.
void QuestUpdateCount(int questid, int count);
void QuestUpdateComplete(int questid, int done);
void QuestUpdateRewaded(int questid, int rewarded);
bool CanQuestReward(int questid);

}  // namespace game::CachingManager
