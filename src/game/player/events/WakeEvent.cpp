#include "game/player/events/WakeEvent.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "game/flow/MessageHandlers.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIWindowToastData.h"
#include "game/player/EventKind.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

using namespace WakeCell;

constexpr int kCollected = 1019066;

void StartDay(const EventMasterData&, EventApiData& record) {
    ClearEventFirstArryValueList(&record, kBatteries);
    ClearEventFirstArryValueList(&record, kMissions);
}

void EndStage(EventApiData& record, const StageOutcome& stage) {
    constexpr int kAllStars = 3;
    constexpr std::size_t kBatteriesADay = 5;
    if (!stage.isWon) return;
    record.last += stage.stars;
    const bool isCharged = HasEventValue(&record, kMissions, stage.stageId) ||
                           GetEventFirstArryValueList(&record, kMissions).size() >= kBatteriesADay;
    if (stage.stars >= kAllStars && !isCharged) AddEventDataValue(&record, kMissions, stage.stageId);
}

bool OnEventWakeMessage(const EventWakeMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAKE);
    if (record && !CanUseBattery(*record, message.stageId)) return false;
    GiveEventItem(message.eventId, message.table.itemId, message.table.count);
    AddEventDataValue(record, kBatteries, message.stageId);
    SaveEvent(record);
    ShowEventReward(message.table.itemId, message.table.count);
    return true;
}

bool OnEventWakeRewardMessage(const EventWakeRewardMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAKE);
    if (record && !CanTakeReward(*record, message.table)) return false;
    GiveEventItem(message.eventId, message.table.rewardId, message.table.rewardCount);
    AddEventDataValue(record, kRewards, message.table.requireCount);
    SaveEvent(record);
    UIEvent::Invoke<EventGoodsChange>();
    auto toast = std::make_shared<UIWindowToastData>();
    toast->mMessageS = GameTableManager::GetText(kCollected);
    WindowHost::Get().OpenModalWindow("UIWindowToast", std::move(toast));
    return true;
}

const EventKind kKind{LimitedEvent::WAKE,
                      {.window = "UIEventWakePopup",
                       .icon = "icon-battery",
                       .cells = {1, 0, 0},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowWakeBadge}};
const MessageHandlers kHandlers{By<OnEventWakeMessage>(), By<OnEventWakeRewardMessage>()};

}  // namespace

bool CanUseBattery(const EventApiData& eventData, std::int64_t stageId) {
    return HasEventValue(&eventData, kMissions, stageId) && !HasEventValue(&eventData, kBatteries, stageId);
}

bool CanTakeReward(const EventApiData& eventData, const EventWakeTable& reward) {
    return eventData.last >= reward.requireCount && !HasEventValue(&eventData, kRewards, reward.requireCount);
}

bool ShowWakeBadge(const EventApiData& eventData) {
    const auto canUse = [&eventData](std::int64_t stage) { return CanUseBattery(eventData, stage); };
    if (std::ranges::any_of(GetEventFirstArryValueList(&eventData, kMissions), canUse)) return true;
    return AnyRow<EventWakeTable>(
        [&](const EventWakeTable& reward) { return CanTakeReward(eventData, reward); });
}

}  // namespace game
