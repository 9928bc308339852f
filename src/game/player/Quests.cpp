#include "game/player/Quests.h"

#include "engine/core/Runtime.h"
#include "game/player/CachingManager.h"
#include "game/player/QuestManager.h"
#include "game/services/Now.h"
#include "game/services/TimeManager.h"

namespace game::CachingManager {
namespace {

QuestCache& Quests() {
    return GameCache().questCache;
}

}  // namespace

void QuestInfoExpireRefrsh() {
    const std::int64_t midnight = TimeManager::Instance()->DayExprieLong();
    if (RenewPeriod(Quests().expire, midnight, PastPeriodsOf("quests"))) {
        CreateMissionQuest(midnight);
    } else {
        CreateSubQuest();
    }
    QuestManager::Instance().CreateDayMission(Quests().quests);
}

void CreateMissionQuest(std::int64_t time) {
    Quests().expire = time;
    Quests().quests.Clear();
    CreateQuest(GameTableManager::CreateDataQuestList({}, engine::Runtime::Get().random));
}

void CreateSubQuest() {
    std::vector<int> groups;
    for (const auto& [id, quest] : Quests().quests) {
        if (const Row<QuestTable> row = GameTableManager::GetNullableData<QuestTable>(id)) {
            groups.push_back(row->group);
        }
    }
    CreateQuest(GameTableManager::CreateDataQuestList(groups, engine::Runtime::Get().random));
}

void CreateQuest(const RowList<QuestTable>& questMissionTabls) {
    for (const Row<QuestTable>& row : questMissionTabls) {
        Quests().quests.Add(row->index, CreateApiData(row->index));
    }
}

QuestApiData CreateApiData(int index) {
    return {.questId = index};
}

void QuestUpdateCount(int questid, int count) {
    if (QuestApiData* quest = Quests().quests.Find(questid)) quest->count = count;
}

void QuestUpdateComplete(int questid, int done) {
    QuestApiData* quest = Quests().quests.Find(questid);
    if (!quest) return;
    quest->done = static_cast<std::int16_t>(done);
    quest->time = Now();
}

void QuestUpdateRewaded(int questid, int rewarded) {
    if (QuestApiData* quest = Quests().quests.Find(questid)) {
        quest->rewarded = static_cast<std::int16_t>(rewarded);
    }
}

bool CanQuestReward(int questid) {
    const QuestApiData* quest = Quests().quests.Find(questid);
    return quest && quest->rewarded == 0 && quest->done == 1;
}

}  // namespace game::CachingManager
