#include "game/player/events/RouletteEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/player/EventKind.h"

namespace game {
namespace {

using namespace RouletteCell;

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventDataValue(&record, kStages, 0);
    SetEventDataValue(&record, kTickets, 0);
    SetEventDataValue(&record, kSpins, 1);
}

void EndStage(EventApiData& record, const StageOutcome&) {
    IncreaseEventValue(&record, kStages);
}

// A spin that the record doesn't know of counts, too: the window offers only those that are left.
void OnEventRoulettMessage(const EventRouletteMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::ROULETTE);
    GiveEventReward(message.eventId, message.table.itemId, message.table.count);
    SetEventDataValue(record, kSpins, std::max<std::int64_t>(0, GetEventValue(record, kSpins) - 1));
    IncreaseEventValue(record, kSpinsMade);
    SaveEvent(record);
}

bool OnEventRoulettRewardMessage(const EventRouletteRewardMsg& message) {
    return TakeReward(LimitedEvent::ROULETTE, message, kRewards, message.table.requireCount);
}

bool OnEventRoulettAddMessage(const EventRouletteAddMsg&) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::ROULETTE);
    if (!record || !ShowRouletteChangeHeartBadge(*record)) return false;
    IncreaseEventValue(record, kTickets);
    SetEventDataValue(record, kSpins, std::max<std::int64_t>(0, GetEventValue(record, kSpins)) + 1);
    SaveEvent(record);
    return true;
}

const EventKind kKind{LimitedEvent::ROULETTE,
                      {.window = "UIEventRoulettePopup",
                       .cells = {1, 4, 0},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowRouletteBadge}};
const MessageHandlers kHandlers{By<OnEventRoulettMessage>(), By<OnEventRoulettRewardMessage>(),
                                By<OnEventRoulettAddMessage>()};

}  // namespace

bool CanTakeReward(const EventApiData& eventData, const EventRouletteTable& reward) {
    return GetEventValue(&eventData, kSpinsMade) >= reward.requireCount &&
           !HasEventValue(&eventData, kRewards, reward.requireCount);
}

bool ShowRouletteChangeHeartBadge(const EventApiData& eventData) {
    return HasTicket(EventSettings().eRouletteRequire, GetEventValue(&eventData, kTickets),
                     GetEventValue(&eventData, kStages));
}

bool ShowRouletteBadge(const EventApiData& eventData) {
    return GetEventValue(&eventData, kSpins) > 0 || ShowRouletteChangeHeartBadge(eventData) ||
           AnyRow<EventRouletteTable>(
               [&](const EventRouletteTable& reward) { return CanTakeReward(eventData, reward); });
}

}  // namespace game
