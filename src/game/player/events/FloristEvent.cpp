#include "game/player/events/FloristEvent.h"

#include <utility>

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/GenericExtensions.h"
#include "game/player/CachingManager.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/services/TimeManager.h"

namespace game {
namespace {

using namespace FloristCell;

// What is sold a number of times a day can be bought again.
void StartDay(const EventMasterData&, EventApiData& record) {
    const EventRow& bought = GetEventFirstArryValueList(&record, kBought);
    EventRow counts = GetEventFirstArryValueList(&record, kCounts);
    counts.resize(bought.size());
    for (std::size_t i = 0; i < bought.size(); ++i) {
        const auto goods = GameTableManager::GetNullableData<EventFloristTable>(static_cast<int>(bought[i]));
        if (goods && goods->limitType == LimitDayType::Day) counts[i] = 0;
    }
    SetEventFirstArryValueList(&record, kCounts, std::move(counts));
}

void EndStage(EventApiData& record, bool isWon) {
    if (isWon) IncreaseEventValue(&record, kFlowers, QuestManager::Instance().GetFloristCount());
}

void OnFloristBuyMessage(const EventFloristMsg& message) {
    const EventFloristTable& goods = message.table;
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::FLORIST);
    GiveEventReward(message.eventId, goods.itemId, goods.itemCount);
    EventRow bought = GetEventFirstArryValueList(record, kBought);
    EventRow counts = GetEventFirstArryValueList(record, kCounts);
    AddIfNotContains(bought, goods.index);
    counts.resize(bought.size());
    ++counts[static_cast<std::size_t>(GetIndexOf(bought, goods.index))];
    SetEventFirstArryValueList(record, kBought, std::move(bought));
    SetEventFirstArryValueList(record, kCounts, std::move(counts));
    IncreaseEventValue(record, kFlowers, -goods.price);
    CachingManager::DirtyCaching();
}

const EventKind kKind{LimitedEvent::FLORIST,
                      {.window = "UIEventFloristPopup",
                       .cells = {1, 1, 0, 0},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowFloristBadge}};
const MessageHandlers kHandlers{By<OnFloristBuyMessage>()};

}  // namespace

bool ShowFloristBadge(const EventApiData& eventData) {
    const bool isNewDay = TimeManager::Instance()->IsDayExpireOver(GetEventValue(&eventData, {0, 0}));
    return AnyRow<EventFloristTable>([&](const EventFloristTable& goods) {
        const bool isRenewed = isNewDay && goods.limitType == LimitDayType::Day;
        const int place = GetIndexOf(GetEventFirstArryValueList(&eventData, kBought), goods.index);
        const std::int64_t bought = isRenewed ? 0 : GetEventValue(&eventData, {kCounts, place});
        return bought < goods.limitCount && GetEventValue(&eventData, kFlowers) >= goods.price;
    });
}

}  // namespace game
