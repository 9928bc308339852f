#include "game/player/events/MagicPotEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/AdRecords.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

using namespace MagicPotCell;

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventFirstArryValueList(&record, kBlocks.row, 0);
}

void EndStage(EventApiData& record, const StageOutcome& stage) {
    constexpr std::int64_t kMostBlocks = 32767;
    if (!stage.isWon) return;
    const std::int64_t left = std::max<std::int64_t>(kMostBlocks - GetEventValue(&record, kBlocks), 0);
    const std::int64_t broken = QuestManager::Instance().GetCrashBlockCount();
    IncreaseEventValue(&record, kBlocks, std::clamp<std::int64_t>(broken, 0, left));
}

bool OnEventMagicPotMessage(const EventMagicPotMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MAGICPOT);
    if (record && GetEventValue(record, kBottles) < message.price) return false;
    GiveEventReward(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, kBottles, -message.price);
    SaveEvent(record);
    return true;
}

bool CanTakeGift(const EventApiData& record) {
    const MagicPotGift gift = NextMagicPotGift(record);
    return !gift.isTaken && gift.blocks >= gift.require;
}

bool OnEventMagicPotAddMessage(const EventMagicPotAddMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MAGICPOT);
    const bool isForBlocks = message.type == 0;
    const EventCell taken = isForBlocks ? kGifts : kAdGifts;
    if (record && (message.no != GetEventValue(record, taken) + 1 ||
                   !(isForBlocks ? CanTakeGift(*record) : MagicPotAdGiftsLeft(*record) > 0))) {
        return false;
    }
    IncreaseEventValue(record, kBottles, EventSettings().eMagicpotCount);
    SaveEvent(record);  // first: it may begin a new day, and the count is that day's
    SetEventDataValue(record, taken, message.no);
    if (!isForBlocks) AdRecords::Deduction(AdApiType::EVENT_MAGICPOT);
    return true;
}

const EventKind kKind{LimitedEvent::MAGICPOT,
                      {.window = "UIEventMagicpotPopup",
                       .icon = "icon-pot",
                       .cells = {1, 1, 3},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowMagicpotBadge}};
const MessageHandlers kHandlers{By<OnEventMagicPotMessage>(), By<OnEventMagicPotAddMessage>()};

}  // namespace

MagicPotGift NextMagicPotGift(const EventApiData& eventData) {
    const std::vector<int>& gifts = EventSettings().eMagicpotRequire;
    const auto taken = static_cast<int>(GetEventValue(&eventData, kGifts)),
               count = static_cast<int>(gifts.size());
    if (IsInOfRange(gifts, taken))
        return {taken + 1, GetEventValue(&eventData, kBlocks), gifts[taken], false};
    const int last = gifts.empty() ? 0 : gifts.back();
    return {count, last, last, true};
}

int MagicPotAdGiftsLeft(const EventApiData& eventData) {
    constexpr AdApiType kFilm = AdApiType::EVENT_MAGICPOT;
    const std::int64_t left = AdRecords::GetComputeMaxCount(kFilm) - GetEventValue(&eventData, kAdGifts);
    return static_cast<int>(std::clamp<std::int64_t>(left, 0, std::max(AdRecords::GetRemainCount(kFilm), 0)));
}

int MagicPotPrice(int brew) {
    constexpr int kOutOfReach = 9999;
    const auto row = GameTableManager::GetNullableData<EventMagicpotTable>(brew);
    return row ? row->gachaPrice : kOutOfReach;
}

bool ShowMagicpotBadge(const EventApiData& eventData) {
    const std::int64_t bottles = GetEventValue(&eventData, kBottles);
    return CanTakeGift(eventData) ||
           (bottles > 0 && AnyRow<EventMagicpotTable>([bottles](const EventMagicpotTable& pot) {
                return pot.gachaPrice <= bottles;
            }));
}

}  // namespace game
