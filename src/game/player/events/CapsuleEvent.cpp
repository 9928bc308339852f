#include "game/player/events/CapsuleEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/CachingManager.h"
#include "game/player/EventKind.h"

namespace game {
namespace {

using namespace CapsuleCell;

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventFirstArryValueList(&record, kQuests.row, 0);
    ClearEventFirstArryValueList(&record, kTaken);
}

void OnEventCapsuleMessage(const EventCapsuleMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::CAPSULE);
    GiveEventReward(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, message.type == 0 ? kDraws : kAdDraws);
    AddEventDataValue(record, kTaken, message.picked);
    StoreEvent(record);
}

const EventKind kKind{LimitedEvent::CAPSULE,
                      {.window = "UIEventCapsulePopup",
                       .cells = {1, 3, 0},
                       .startDay = StartDay,
                       .hasBadge = ShowCapsuleBadge}};
const MessageHandlers kHandlers{By<OnEventCapsuleMessage>()};

}  // namespace

void CountQuestsForCapsules(int quests) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::CAPSULE);
    if (!record) return;
    IncreaseEventValue(record, kQuests, quests);
    CachingManager::DirtyCaching();
}

bool ShowCapsuleBadge(const EventApiData& eventData) {
    const std::vector<int>& prices = EventSettings().eCapsuleRequire;
    const auto draws = static_cast<int>(GetEventValue(&eventData, kDraws)), step = std::min(draws, 2);
    return IsInOfRange(prices, draws) && prices[step] != 0 &&
           GetEventValue(&eventData, kQuests) >= prices[step];
}

}  // namespace game
