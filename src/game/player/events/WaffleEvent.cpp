#include "game/player/events/WaffleEvent.h"

#include "engine/core/Runtime.h"
#include "game/flow/MessageHandlers.h"
#include "game/flow/UIEvent.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

using namespace WaffleCell;

void Create(const EventMasterData& master, EventApiData& record) {
    SetEventDataValue(&record, {0, 0}, master.end);
}

void EndStage(EventApiData& record, const StageOutcome& stage) {
    if (stage.isWon) IncreaseEventValue(&record, kWaffles, QuestManager::Instance().GetWaffleCount());
}

bool OnEventWaffleGachaMessage(const EventWaffleGachaMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAFFLE);
    if (!record || GetEventValue(record, kWaffles) < message.table.gachaPrice) return false;
    const Row<GachaTable> drawn =
        GameTableManager::GetRandomGacha(message.table.index, engine::Runtime::Get().random);
    if (!drawn) return false;
    GiveEventItem(message.eventId, drawn->itemId, drawn->count);
    IncreaseEventValue(record, kWaffles, -message.table.gachaPrice);
    IncreaseEventValue(record, kDraws);
    SaveEvent(record);
    if (message.PlayGachaRewardAni) message.PlayGachaRewardAni(drawn->itemId, drawn->count);
    return true;
}

bool OnEventWaffleRewardMessage(const EventWaffleRewardMsg& message) {
    const EventWaffleTable& reward = message.table;
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::WAFFLE);
    if (!record || !CanTakeReward(*record, reward)) return false;
    GiveEventItem(message.eventId, reward.rewardId, reward.rewardCount);
    AddEventDataValue(record, kRewards, reward.index);
    SaveEvent(record);
    ShowEventReward(reward.rewardId, reward.rewardCount);
    UIEvent::Invoke<EventGoodsChange>();
    return true;
}

const EventKind kKind{LimitedEvent::WAFFLE,
                      {.window = "UIEventWafflePopup",
                       .cells = {1, 1, 1, 0},
                       .create = Create,
                       .endStage = EndStage,
                       .hasBadge = ShowWaffleBadge}};
const MessageHandlers kHandlers{By<OnEventWaffleGachaMessage>(), By<OnEventWaffleRewardMessage>()};

}  // namespace

bool CanTakeReward(const EventApiData& eventData, const EventWaffleTable& reward) {
    return GetEventValue(&eventData, kDraws) >= reward.requireCount &&
           !HasEventValue(&eventData, kRewards, reward.index);
}

bool ShowWaffleBadge(const EventApiData& eventData) {
    const std::int64_t waffles = GetEventValue(&eventData, kWaffles);
    return AnyRow<EventWaffleGachaTable>(
               [waffles](const EventWaffleGachaTable& draw) { return draw.gachaPrice <= waffles; }) ||
           AnyRow<EventWaffleTable>(
               [&](const EventWaffleTable& reward) { return CanTakeReward(eventData, reward); });
}

}  // namespace game
