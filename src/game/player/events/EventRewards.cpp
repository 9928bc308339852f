#include "game/player/events/EventRewards.h"

#include <memory>
#include <utility>

#include "game/flow/UIEventRewardData.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/player/Logs.h"
#include "game/services/analytics/LogManager.h"

namespace game {

bool HasTicket(const std::vector<int>& thresholds, std::int64_t taken, std::int64_t reached) {
    for (std::size_t i = 0; i < thresholds.size(); ++i) {
        if (static_cast<std::int64_t>(i) >= taken && reached >= thresholds[i]) return true;
    }
    return false;
}

const ContentsConfiguration& EventSettings() {
    return *GameTableManager::ContentsConf();
}

void GiveEventItem(std::int64_t eventId, int itemId, std::int64_t count) {
    CachingManager::AddItem(itemId, count);
    CachingManager::AddCommonItemLogCache(LogSubType::EVENT_REWARD, itemId, static_cast<int>(count), eventId);
}

void GiveEventReward(std::int64_t eventId, int itemId, std::int64_t count) {
    GiveEventItem(eventId, itemId, count);
    LogManager::RewardItemLogSend(itemId, static_cast<int>(count), "Event");
}

void SaveEvent(const EventApiData* record) {
    if (record) CachingManager::SetEventData(*record);
    CachingManager::DirtyCaching();
}

void ShowEventReward(int itemId, std::int64_t count, float seconds) {
    auto shown = std::make_shared<UIEventRewardData>();
    shown->mItemIndex = itemId;
    shown->mItemCount = static_cast<int>(count);
    shown->mCloseDelay = seconds;
    WindowHost::Get().OpenModalWindow("UIEventRewardPopup", std::move(shown));
}

}  // namespace game
