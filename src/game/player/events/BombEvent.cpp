#include "game/player/events/BombEvent.h"

#include "game/flow/MessageHandlers.h"
#include "game/flow/UIEvent.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"

namespace game {
namespace {

using namespace BombCell;

void EndStage(EventApiData& record, const StageOutcome& stage) {
    constexpr int kBombBlock = 5140;
    if (stage.isWon) IncreaseEventValue(&record, kBombs, QuestManager::Instance().GetBlockData(kBombBlock));
}

bool HasBadge(const EventApiData& record) {
    const EventMasterData* master = CachingManager::GetEventMasterData(record.eventId);
    return master && ShowBombBadge(*master, record);
}

bool CanOpen(const EventApiData& record, const EventBombMsg& message) {
    const EventMasterData* master = CachingManager::GetEventMasterData(record.eventId);
    return master && ShowBombBadge(*master, record) && message.useCnt == BombsToOpen(*master, record);
}

bool OnEventBombMessage(const EventBombMsg& message) {
    const EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::BOMB);
    if (record && !CanOpen(*record, message)) return false;
    GiveEventReward(message.eventId, message.table.itemId, message.table.count);
    if (record) {
        CachingManager::SetBombEventReward(record->eventId,
                                           static_cast<int>(GetEventValue(record, kBombs)) - message.useCnt,
                                           static_cast<int>(GetEventValue(record, kRewards)) + 1);
    }
    SaveEvent(record);
    UIEvent::Invoke<EventGoodsChange>();
    return true;
}

const EventKind kKind{
    LimitedEvent::BOMB,
    {.window = "UIEventBombPopup", .cells = {1, 1}, .endStage = EndStage, .hasBadge = HasBadge}};
const MessageHandlers kHandlers{By<OnEventBombMessage>()};

}  // namespace

int BombsToOpen(const EventMasterData& eventMasterData, const EventApiData& eventData) {
    return eventMasterData.param1 * (static_cast<int>(GetEventValue(&eventData, kRewards)) + 1);
}

bool IsSafeEmpty(const EventApiData& eventData) {
    constexpr int kMostRewards = 20;
    return GetEventValue(&eventData, kRewards) >= kMostRewards;
}

bool ShowBombBadge(const EventMasterData& eventMasterData, const EventApiData& eventData) {
    return !IsSafeEmpty(eventData) &&
           GetEventValue(&eventData, kBombs) >= BombsToOpen(eventMasterData, eventData);
}

void CachingManager::SetBombEventReward(std::int64_t index, int count, int buy) {
    EventApiData* bomb = GetEventData(index);
    if (!bomb) return;
    SetEventDetailedData(bomb, 2);
    bomb->data[kBombs.row].resize(1);
    bomb->data[kRewards.row].resize(1);
    SetEventDataValue(bomb, kBombs, count);
    SetEventDataValue(bomb, kRewards, buy);
}

}  // namespace game
