#include "game/player/events/CapsuleEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/AdRecords.h"
#include "game/player/CachingManager.h"
#include "game/player/EventKind.h"

namespace game {
namespace {

using namespace CapsuleCell;

constexpr std::int64_t kCapsules = 6;  // a day

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventFirstArryValueList(&record, kQuests.row, 0);
    ClearEventFirstArryValueList(&record, kTaken);
}

bool CanDraw(const EventApiData& record, const EventCapsuleMsg& message) {
    if (HasEventValue(&record, kTaken, message.picked)) return false;
    return message.type == 0 ? ShowCapsuleBadge(record) : CapsuleAdDrawsLeft(record) > 0;
}

bool OnEventCapsuleMessage(const EventCapsuleMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::CAPSULE);
    if (record && !CanDraw(*record, message)) return false;
    GiveEventReward(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, message.type == 0 ? kDraws : kAdDraws);
    AddEventDataValue(record, kTaken, message.picked);
    SaveEvent(record);
    return true;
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

CapsuleStep NextCapsuleStep(const EventApiData& eventData) {
    const std::vector<int>& steps = EventSettings().eCapsuleRequire;
    const auto draws = static_cast<int>(std::min<std::int64_t>(GetEventValue(&eventData, kDraws), 2));
    return {draws + 1, IsInOfRange(steps, draws) ? steps[draws] : 0};
}

int CapsuleAdDrawsLeft(const EventApiData& eventData) {
    const std::int64_t most = AdRecords::GetComputeMaxCount(AdApiType::EVENT_CAPSULE);
    const std::int64_t draws = most - GetEventValue(&eventData, kAdDraws);
    return IsCapsuleMachineEmpty(eventData) ? 0 : static_cast<int>(std::max<std::int64_t>(draws, 0));
}

bool IsCapsuleMachineEmpty(const EventApiData& eventData) {
    return GetEventValue(&eventData, kDraws) + GetEventValue(&eventData, kAdDraws) >= kCapsules ||
           CapsulesLeft(eventData).empty();
}

RowList<EventCapsuleTable> CapsulesLeft(const EventApiData& eventData) {
    RowList<EventCapsuleTable> left;
    for (const auto& [index, capsule] : GameTableManager::RowsOf<EventCapsuleTable>()) {
        const bool hasReward = capsule->rewardId != 0 && capsule->rewardCount != 0;
        if (hasReward && !HasEventValue(&eventData, kTaken, index)) left.push_back(capsule);
    }
    return left;
}

Row<EventCapsuleTable> PickCapsule(const EventApiData& eventData, engine::Random& random) {
    const RowList<EventCapsuleTable> left = CapsulesLeft(eventData);
    return left.empty() ? nullptr : random.Pick(left);
}

bool ShowCapsuleBadge(const EventApiData& eventData) {
    const std::int64_t draws = std::size(EventSettings().eCapsuleRequire);
    const int require = NextCapsuleStep(eventData).require;
    return GetEventValue(&eventData, kDraws) < draws && require != 0 &&
           GetEventValue(&eventData, kQuests) >= require && !IsCapsuleMachineEmpty(eventData);
}

}  // namespace game
