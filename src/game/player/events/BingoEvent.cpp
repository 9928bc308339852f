#include "game/player/events/BingoEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/flow/UIEvent.h"
#include "game/player/CachingManager.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/services/TimeManager.h"

namespace game {
namespace {

using namespace BingoCell;

// Each day has a group of quests.
void CheckDay(const EventMasterData& master, EventApiData& record) {
    constexpr std::size_t kQuests = 9;
    QuestManager& quests = QuestManager::Instance();
    const int today = CachingManager::GetTodayBingoGroupIndex(master);
    if (GetEventValue(&record, kGroup) != today) {
        quests.ClearBingoQuest();
        record.data = {{today}, EventRow(kQuests), {}, {}};
        record.time = TimeManager::Instance()->GetCurrentServerTimeLong();
    }
    if (quests.IsBingoQuestCreate()) CachingManager::SetBingoEventData(record.data);
}

void OnEventBingoMessage(const EventBingoMsg& message) {
    GiveEventReward(message.eventId, message.table.rewardId, message.table.rewardCount);
    CachingManager::SetBingoReward(message.table.index);
    CachingManager::DirtyCaching();
    UIEvent::Invoke<EventGoodsChange>();
}

const EventKind kKind{
    LimitedEvent::BINGO,
    {.window = "UIEventBingoPopup", .cells = {0, 0, 0, 0}, .checkDay = CheckDay, .hasBadge = ShowBingoBadge}};
const MessageHandlers kHandlers{By<OnEventBingoMessage>()};

}  // namespace

bool ShowBingoBadge(const EventApiData& eventData) {
    const auto* rewards = GameTableManager::GetBingoRewardTable(GetEventValue(&eventData, kGroup));
    return rewards && std::ranges::any_of(*rewards, [&](const Row<EventBingoRewardTable>& reward) {
               const std::vector<int>& line = reward->questList;
               return !line.empty() && !HasEventValue(&eventData, kRewards, reward->index) &&
                      std::ranges::all_of(line,
                                          [&](int quest) { return HasEventValue(&eventData, kDone, quest); });
           });
}

}  // namespace game
