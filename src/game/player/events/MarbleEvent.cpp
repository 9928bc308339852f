#include "game/player/events/MarbleEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/player/EventKind.h"
#include "game/player/QuestManager.h"

namespace game {
namespace {

using namespace MarbleCell;

void StartDay(const EventMasterData&, EventApiData& record) {
    SetEventDataValue(&record, kBlocks, 0);
    SetEventDataValue(&record, kTickets, 0);
    SetEventDataValue(&record, kDice, 1);
}

void EndStage(EventApiData& record, const StageOutcome&) {
    constexpr int kDiceBlock = 5120;
    IncreaseEventValue(&record, kBlocks, QuestManager::Instance().GetBlockData(kDiceBlock));
}

bool OnEventMarbleMessage(const EventMarbleMsg& message) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MARBLE);
    if (message.tableList.empty() || (record && !MarbleRemainDiceCount(*record))) return false;
    const EventMarbleBoard& cell =
        GetEventMarbleBoard(record, message.tableList, message.currentPos + message.move);
    GiveEventItem(message.eventId, cell.itemId, cell.count);
    SetEventDataValue(record, kPlace, cell.index);
    IncreaseEventValue(record, kDice, cell.cellType == MarbleBoardCellType::DICE ? cell.parameter - 1 : -1);
    IncreaseEventValue(record, kThrows);
    SaveEvent(record);
    return true;
}

bool OnEventMarbleRewardMessage(const EventMarbleRewardMsg& message) {
    return TakeReward(LimitedEvent::MARBLE, message, kRewards, message.table.requireCount);
}

bool OnEventMarbleAddMessage(const EventMarbleAddMsg&) {
    EventApiData* record = CachingManager::GetOpenedEventData(LimitedEvent::MARBLE);
    if (!record || !MarbleBuyDice(*record)) return false;
    IncreaseEventValue(record, kTickets);
    IncreaseEventValue(record, kDice);
    SaveEvent(record);
    return true;
}

const EventKind kKind{LimitedEvent::MARBLE,
                      {.window = "UIEventMarblePopup",
                       .icon = "icon-dice",
                       .cells = {1, 5, 0},
                       .startDay = StartDay,
                       .endStage = EndStage,
                       .hasBadge = ShowMarbleBadge}};
const MessageHandlers kHandlers{By<OnEventMarbleMessage>(), By<OnEventMarbleRewardMessage>(),
                                By<OnEventMarbleAddMessage>()};

}  // namespace

int GetCellPos(EventApiData* eventData, int index, int maxCount) {
    if (index < 0) return (maxCount + index % maxCount) % maxCount;
    if (eventData) eventData->last += index / maxCount;
    return index % maxCount;
}

bool SendsOn(const EventMarbleBoard& cell) {
    return cell.cellType == MarbleBoardCellType::FORWARD || cell.cellType == MarbleBoardCellType::BACK;
}

// If signs send the piece round for ever, it comes to rest after as many signs as there are cells.
const EventMarbleBoard& GetEventMarbleBoard(EventApiData* eventData, const RowList<EventMarbleBoard>& board,
                                            int place) {
    const int cells = static_cast<int>(board.size());
    for (int looks = 0;; ++looks) {
        place = GetCellPos(eventData, place, cells);
        const EventMarbleBoard& cell = *board[static_cast<std::size_t>(place)];
        if (!SendsOn(cell) || looks == cells) return cell;
        place += cell.parameter;
    }
}

std::vector<int> MarbleTickets() {
    const ContentsConfiguration& settings = EventSettings();
    std::vector<int> tickets = settings.eMarbleRequire;
    tickets.resize(std::min(tickets.size(), settings.eMarbleProvision.size()));
    return tickets;
}

bool CanTakeReward(const EventApiData& eventData, const EventMarble& reward) {
    return eventData.last >= reward.requireCount && !HasEventValue(&eventData, kRewards, reward.requireCount);
}

bool MarbleRewardItem(const EventApiData& eventData) {
    return AnyRow<EventMarble>([&](const EventMarble& reward) { return CanTakeReward(eventData, reward); });
}

bool MarbleBuyDice(const EventApiData& eventData) {
    return HasTicket(MarbleTickets(), GetEventValue(&eventData, kTickets),
                     GetEventValue(&eventData, kBlocks));
}

bool MarbleRemainDiceCount(const EventApiData& eventData) {
    return GetEventValue(&eventData, kDice) > 0;
}

bool ShowMarbleBadge(const EventApiData& eventData) {
    return MarbleRemainDiceCount(eventData) || MarbleRewardItem(eventData) || MarbleBuyDice(eventData);
}

}  // namespace game
