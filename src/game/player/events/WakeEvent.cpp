#include "game/player/events/WakeEvent.h"

#include <memory>
#include <utility>

#include "game/flow/MessageHandlers.h"
#include "game/flow/UIWindowToastData.h"
#include "game/player/EventKind.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

using namespace WakeCell;

constexpr int kCollected = 1019066;

void StartDay(const EventMasterData&, EventApiData& record) {
    ClearEventFirstArryValueList(&record, kBatteries);
}

void OnEventWakeMessage(const EventWakeMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAKE);
    GiveEventItem(message.eventId, message.table.itemId, message.table.count);
    AddEventDataValue(record, kBatteries, message.stageId);
    StoreEvent(record);
    ShowEventReward(message.table.itemId, message.table.count);
}

void OnEventWakeRewardMessage(const EventWakeRewardMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAKE);
    GiveEventItem(message.eventId, message.table.rewardId, message.table.rewardCount);
    AddEventDataValue(record, kRewards, message.table.requireCount);
    StoreEvent(record);
    auto toast = std::make_shared<UIWindowToastData>();
    toast->mMessageS = GameTableManager::GetText(kCollected);
    WindowHost::Get().OpenModalWindow("UIWindowToast", std::move(toast));
}

const EventKind kKind{
    LimitedEvent::WAKE,
    {.window = "UIEventWakePopup", .cells = {1, 0, 0}, .startDay = StartDay, .hasBadge = ShowWakeBadge}};
const MessageHandlers kHandlers{By<OnEventWakeMessage>(), By<OnEventWakeRewardMessage>()};

}  // namespace

bool ShowWakeBadge(const EventApiData& eventData) {
    return AnyRow<EventWakeTable>([&](const EventWakeTable& reward) {
        return eventData.last >= reward.requireCount &&
               !HasEventValue(&eventData, kRewards, reward.requireCount);
    });
}

}  // namespace game
