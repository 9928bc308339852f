#include "game/player/events/MagicPotEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

using namespace MagicPotCell;

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventFirstArryValueList(&record, kBlocks.row, 0);
}

void EndStage(EventApiData& record, bool isWon) {
    constexpr std::int64_t kMostBlocks = 32767;
    if (!isWon) return;
    const std::int64_t left = std::max<std::int64_t>(kMostBlocks - GetEventValue(&record, kBlocks), 0);
    const std::int64_t broken = QuestManager::Instance().GetCrashBlockCount();
    IncreaseEventValue(&record, kBlocks, std::clamp<std::int64_t>(broken, 0, left));
}

void OnEventMagicPotMessage(const EventMagicPotMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MAGICPOT);
    GiveEventReward(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, kHerbs, -message.price);
    StoreEvent(record);
}

void OnEventMagicPotAddMessage(const EventMagicPotAddMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MAGICPOT);
    IncreaseEventValue(record, kHerbs, EventSettings().eMagicpotCount);
    StoreEvent(record);  // before the count: when a new day begins with it, it is that day's
    SetEventDataValue(record, message.type == 0 ? kGifts : kAdGifts, message.no);
}

const EventKind kKind{LimitedEvent::MAGICPOT,
                      {.window = "UIEventMagicpotPopup",
                       .cells = {1, 1, 3},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowMagicpotBadge}};
const MessageHandlers kHandlers{By<OnEventMagicPotMessage>(), By<OnEventMagicPotAddMessage>()};

}  // namespace

bool ShowMagicpotBadge(const EventApiData& eventData) {
    const std::vector<int>& gifts = EventSettings().eMagicpotRequire;
    const auto taken = static_cast<int>(GetEventValue(&eventData, kGifts));
    if (IsInOfRange(gifts, taken) && GetEventValue(&eventData, kBlocks) >= gifts[taken]) return true;

    const std::int64_t herbs = GetEventValue(&eventData, kHerbs);
    return herbs > 0 && AnyRow<EventMagicpotTable>(
                            [herbs](const EventMagicpotTable& pot) { return pot.gachaPrice <= herbs; });
}

}  // namespace game
