#include <algorithm>
#include <memory>
#include <utility>

#include "engine/core/Runtime.h"
#include "game/app/MessageHandlers.h"
#include "game/flow/EventMessages.h"
#include "game/flow/UIEvent.h"
#include "game/flow/UIEventRewardData.h"
#include "game/foundation/GenericExtensions.h"
#include "game/player/CachingManager.h"
#include "game/player/EventDataExtensions.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/Logs.h"
#include "game/services/TimeManager.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/common/UIWindowToast.h"

// What the player does in timed events. Events.h says what the cells of their records mean. An event that has
// ended has no record any more; what was drawn or won in it just before is given nevertheless.

namespace game {
namespace {

using CachingManager::GetOpenedEventData;

constexpr int kCollected = 1019066;

// --- What the events share

void Give(std::int64_t eventId, int itemId, std::int64_t count) {
    CachingManager::AddItem(itemId, count);
    CachingManager::AddCommonItemLogCache(LogSubType::EVENT_REWARD, itemId, static_cast<int>(count), eventId);
}

void GiveAndTell(std::int64_t eventId, int itemId, std::int64_t count) {
    Give(eventId, itemId, count);
    LogManager::RewardItemLogSend(itemId, static_cast<int>(count), "Event");
}

void Store(const EventApiData* record) {
    if (record) CachingManager::SetEventData(*record);
    CachingManager::DirtyCaching();
}

void ShowReward(int itemId, int count) {
    auto shown = std::make_shared<UIEventRewardData>();
    shown->mItemIndex = itemId;
    shown->mItemCount = count;
    shown->mCloseDelay = 2;
    WindowHost::Get().OpenModalWindow("UIEventRewardPopup", std::move(shown));
}

// --- Marble board

// Where a piece comes to rest that signs send on, forwards or back. A board on which they send it round for
// ever lets it rest after one look at each.
const EventMarbleBoard& GetEventMarbleBoard(EventApiData* record, const RowList<EventMarbleBoard>& board,
                                            int place) {
    const int cells = static_cast<int>(board.size());
    for (int looks = 0;; ++looks) {
        place = GetCellPos(record, place, cells);
        const EventMarbleBoard& cell = *board[static_cast<std::size_t>(place)];
        const bool sendsOn =
            cell.cellType == MarbleBoardCellType::FORWARD || cell.cellType == MarbleBoardCellType::BACK;
        if (!sendsOn || looks == cells) return cell;
        place += cell.parameter;
    }
}

void OnEventMarbleMessage(const EventMarbleMsg& message) {
    if (message.tableList.empty()) return;
    EventApiData* record = GetOpenedEventData(LimitedEvent::MARBLE);
    const EventMarbleBoard& cell =
        GetEventMarbleBoard(record, message.tableList, message.currentPos + message.move);
    Give(message.eventId, cell.itemId, cell.count);
    const int moreDice = cell.cellType == MarbleBoardCellType::DICE ? cell.parameter : 0;
    SetEventDataValue(record, 1, 0, cell.index);
    SetEventDataValue(record, 1, 3, std::max<std::int64_t>(0, GetEventValue(record, 1, 3) - 1 + moreDice));
    IncreaseEventValue(record, 1, 4);
    Store(record);
}

void OnEventMarbleRewardMessage(const EventMarbleRewardMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::MARBLE);
    GiveAndTell(message.eventId, message.table.rewardId, message.table.rewardCount);
    AddEventDataValue(record, 2, message.table.requireCount);
    Store(record);
    UIEvent::Invoke<EventGoodsChange>();
}

void OnEventMarbleAddMessage(const EventMarbleAddMsg&) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::MARBLE);
    IncreaseEventValue(record, 1, 2);
    IncreaseEventValue(record, 1, 3);
    Store(record);
}

// --- Roulette

void OnEventRoulettMessage(const EventRouletteMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::ROULETTE);
    GiveAndTell(message.eventId, message.table.itemId, message.table.count);
    SetEventDataValue(record, 1, 2, std::max<std::int64_t>(0, GetEventValue(record, 1, 2) - 1));
    IncreaseEventValue(record, 1, 3);
    Store(record);
}

void OnEventRoulettRewardMessage(const EventRouletteRewardMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::ROULETTE);
    GiveAndTell(message.eventId, message.table.rewardId, message.table.rewardCount);
    AddEventDataValue(record, 2, message.count);
    Store(record);
    UIEvent::Invoke<EventGoodsChange>();
}

void OnEventRoulettAddMessage(const EventRouletteAddMsg&) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::ROULETTE);
    IncreaseEventValue(record, 1, 1);
    SetEventDataValue(record, 1, 2, std::max<std::int64_t>(0, GetEventValue(record, 1, 2)) + 1);
    Store(record);
}

// --- Draws, and what is bought with things found in stages

void OnEventBombMessage(const EventBombMsg& message) {
    GiveAndTell(message.eventId, message.table.itemId, message.table.count);
    const EventApiData* record = GetOpenedEventData(LimitedEvent::BOMB);
    if (record) {
        CachingManager::SetBombEventReward(record->eventId,
                                           static_cast<int>(GetEventValue(record, 0, 0)) - message.useCnt,
                                           static_cast<int>(GetEventValue(record, 1, 0)) + 1);
    }
    Store(record);
    UIEvent::Invoke<EventGoodsChange>();
}

// The next cookie takes its time to come.
void OnEventFortuneMessage(const EventFortuneMsg& message) {
    constexpr int kNoDraws = 1000;  // draws are counted from here
    EventApiData* record = GetOpenedEventData(LimitedEvent::FORTUNE);
    GiveAndTell(message.eventId, message.table.itemId, message.table.count);
    const auto level = GameTableManager::GetNullableData<EventFortuneTable>(kNoDraws + message.level);
    if (record && level) record->last = level->index;
    SetEventDataValue(record, 1, 0,
                      TimeManager::Instance()->GetCurrentServerTimeLong() +
                          CachingManager::GetEventFirstParam(LimitedEvent::FORTUNE));
    Store(record);
}

void OnEventCapsuleMessage(const EventCapsuleMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::CAPSULE);
    GiveAndTell(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, 1, message.type == 0 ? 1 : 2);
    AddEventDataValue(record, 2, message.picked);
    Store(record);
}

void OnEventMagicPotMessage(const EventMagicPotMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::MAGICPOT);
    GiveAndTell(message.eventId, message.reward.itemId, message.reward.quantity);
    IncreaseEventValue(record, 1, 0, -message.price);
    Store(record);
}

void OnEventMagicPotAddMessage(const EventMagicPotAddMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::MAGICPOT);
    const auto& settings = GameTableManager::ContentsConf();
    IncreaseEventValue(record, 1, 0, settings ? settings->eMagicpotCount : 0);
    Store(record);  // before the count: when a new day begins with it, it is that day's
    SetEventDataValue(record, 2, message.type == 0 ? 1 : 2, message.no);
}

void OnEventTreasureMessage(const EventTreasureMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::TREASURE);
    GiveAndTell(message.eventId, message.reward.itemId, message.reward.quantity);
    AddEventDataValue(record, 3, message.type);
    Store(record);
}

void OnFloristBuyMessage(const EventFloristMsg& message) {
    const EventFloristTable& flower = message.table;
    EventApiData* record = GetOpenedEventData(LimitedEvent::FLORIST);
    GiveAndTell(message.eventId, flower.itemId, flower.itemCount);
    EventRow bought = GetEventFirstArryValueList(record, 2), counts = GetEventFirstArryValueList(record, 3);
    AddIfNotContains(bought, flower.index);
    counts.resize(bought.size());
    ++counts[static_cast<std::size_t>(GetIndexOf(bought, flower.index))];
    SetEventFirstArryValueList(record, 2, std::move(bought));
    SetEventFirstArryValueList(record, 3, std::move(counts));
    IncreaseEventValue(record, 1, 0, -flower.price);
    CachingManager::DirtyCaching();
}

// --- Bingo, and the clock that wakes up

void OnEventBingoMessage(const EventBingoMsg& message) {
    GiveAndTell(message.eventId, message.table.rewardId, message.table.rewardCount);
    CachingManager::SetBingoReward(message.table.index);
    CachingManager::DirtyCaching();
    UIEvent::Invoke<EventGoodsChange>();
}

void OnEventWakeMessage(const EventWakeMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::WAKE);
    Give(message.eventId, message.table.itemId, message.table.count);
    AddEventDataValue(record, 1, message.stageId);
    Store(record);
    ShowReward(message.table.itemId, message.table.count);
}

void OnEventWakeRewardMessage(const EventWakeRewardMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::WAKE);
    Give(message.eventId, message.table.rewardId, message.table.rewardCount);
    AddEventDataValue(record, 2, message.table.requireCount);
    Store(record);
    UIWindowToast::Open(GameTableManager::GetText(kCollected));
}

// --- Waffles and the night shift

// Given once for so much that was reached.
struct Milestone {
    int index, require, rewardId, rewardCount;
};

// `taken` is the row that keeps the milestones taken.
bool CanTake(EventApiData* record, const Milestone& milestone, std::int64_t reached, int taken) {
    return record && reached >= milestone.require &&
           !Contains(GetEventFirstArryValueList(record, taken), milestone.index);
}

bool Take(const EventMsg& message, EventApiData* record, const Milestone& milestone, std::int64_t reached,
          int taken) {
    if (!CanTake(record, milestone, reached, taken)) return false;
    Give(message.eventId, milestone.rewardId, milestone.rewardCount);
    AddEventDataValue(record, taken, milestone.index);
    Store(record);
    ShowReward(milestone.rewardId, milestone.rewardCount);
    UIEvent::Invoke<EventGoodsChange>();
    return true;
}

bool OnEventWaffleGachaMessage(const EventWaffleGachaMsg& message) {
    EventApiData* record = GetOpenedEventData(LimitedEvent::WAFFLE);
    if (!record || GetEventValue(record, 1, 0) < message.table.gachaPrice) return false;
    const Row<GachaTable> drawn =
        GameTableManager::GetRandomGacha(message.table.index, engine::Runtime::Get().random);
    if (!drawn) return false;
    Give(message.eventId, drawn->itemId, drawn->count);
    IncreaseEventValue(record, 1, 0, -message.table.gachaPrice);
    IncreaseEventValue(record, 2, 0);
    Store(record);
    if (message.PlayGachaRewardAni) message.PlayGachaRewardAni(drawn->itemId, drawn->count);
    return true;
}

bool OnEventWaffleRewardMessage(const EventWaffleRewardMsg& message) {
    const auto& [require, index, rewardId, rewardCount] = message.table;
    EventApiData* record = GetOpenedEventData(LimitedEvent::WAFFLE);
    return Take(message, record, {index, require, rewardId, rewardCount}, GetEventValue(record, 2, 0), 3);
}

bool OnEventNightShiftQuestRewardMessage(const EventNightShiftQuestRewardMsg& message) {
    const EventNightShiftQuestTable& quests = message.table;
    const int i = message.index;
    EventApiData* record = GetOpenedEventData(LimitedEvent::NIGHTSHIFT);
    const bool exists = IsInOfRange(quests.target, i) && IsInOfRange(quests.require, i) &&
                        IsInOfRange(quests.rewardId, i) && IsInOfRange(quests.rewardCount, i);
    if (!record || record->last != quests.index || !exists) return false;
    const Milestone quest{quests.target[i], quests.require[i], quests.rewardId[i], quests.rewardCount[i]};
    const std::int64_t reached = GetEventValue(record, 2, i);
    if (!CanTake(record, quest, reached, 3)) return false;
    IncreaseEventValue(record, 0, 1);  // first: windows show it as soon as the reward is taken
    return Take(message, record, quest, reached, 3);
}

bool OnEventNightShiftRewardMessage(const EventNightShiftRewardMsg& message) {
    const auto& [require, index, rewardId, rewardCount] = message.table;
    EventApiData* record = GetOpenedEventData(LimitedEvent::NIGHTSHIFT);
    return Take(message, record, {index, require, rewardId, rewardCount}, GetEventValue(record, 0, 1), 1);
}

const MessageHandlers kHandlers{By<OnEventMarbleMessage>(),
                                By<OnEventMarbleRewardMessage>(),
                                By<OnEventMarbleAddMessage>(),
                                By<OnEventRoulettMessage>(),
                                By<OnEventRoulettRewardMessage>(),
                                By<OnEventRoulettAddMessage>(),
                                By<OnEventBombMessage>(),
                                By<OnEventFortuneMessage>(),
                                By<OnEventCapsuleMessage>(),
                                By<OnEventMagicPotMessage>(),
                                By<OnEventMagicPotAddMessage>(),
                                By<OnEventTreasureMessage>(),
                                By<OnFloristBuyMessage>(),
                                By<OnEventBingoMessage>(),
                                By<OnEventWakeMessage>(),
                                By<OnEventWakeRewardMessage>(),
                                By<OnEventWaffleGachaMessage>(),
                                By<OnEventWaffleRewardMessage>(),
                                By<OnEventNightShiftQuestRewardMessage>(),
                                By<OnEventNightShiftRewardMessage>()};

}  // namespace
}  // namespace game
