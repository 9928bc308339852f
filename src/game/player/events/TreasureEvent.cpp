#include "game/player/events/TreasureEvent.h"

#include "game/flow/MessageHandlers.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

using namespace TreasureCell;

void Create(const EventMasterData&, EventApiData& record) {
    int place = 0;
    for (const auto& [index, box] : GameTableManager::RowsOf<EventTreasureTable>()) {
        SetEventDataValue(&record, {kBoxes, place++}, index);
    }
}

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventFirstArryValueList(&record, kProgress, 0);
    ClearEventFirstArryValueList(&record, kOpened);
}

void EndStage(EventApiData& record, const StageOutcome& stage) {
    if (!stage.isWon) return;
    int place = 0;
    for (const std::int64_t block : GetEventFirstArryValueList(&record, kBoxes)) {
        const int broken = QuestManager::Instance().GetBlockData(static_cast<int>(block));
        IncreaseEventValue(&record, {kProgress, place++}, broken);
    }
}

bool OnEventTreasureMessage(const EventTreasureMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::TREASURE);
    const auto box = GameTableManager::GetNullableData<EventTreasureTable>(message.type);
    if (record && !(box && CanOpenTreasure(*record, *box))) return false;
    GiveEventReward(message.eventId, message.reward.itemId, message.reward.quantity);
    AddEventDataValue(record, kOpened, message.type);
    SaveEvent(record);
    return true;
}

const EventKind kKind{LimitedEvent::TREASURE,
                      {.window = "UIEventTreasurePopup",
                       .cells = {1, 5, 5, 0},
                       .create = Create,
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowTreasureBadge}};
const MessageHandlers kHandlers{By<OnEventTreasureMessage>()};

}  // namespace

std::int64_t TreasureProgress(const EventApiData& eventData, const EventTreasureTable& box) {
    const int place = GetIndexOf(GetEventFirstArryValueList(&eventData, kBoxes), box.index);
    return GetEventValue(&eventData, {kProgress, place});
}

bool CanOpenTreasure(const EventApiData& eventData, const EventTreasureTable& box) {
    return TreasureProgress(eventData, box) >= box.require && !HasEventValue(&eventData, kOpened, box.index);
}

bool ShowTreasureBadge(const EventApiData& eventData) {
    return AnyRow<EventTreasureTable>(
        [&](const EventTreasureTable& box) { return CanOpenTreasure(eventData, box); });
}

}  // namespace game
