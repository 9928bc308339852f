#pragma once

#include <cstdint>

#include "engine/core/Function.h"
#include "game/flow/IMessage.h"
#include "game/flow/RewardItem.h"
#include "game/tables/EventTables.h"
#include "game/tables/ItemTables.h"

// What the player does in timed events. Their windows draw what he gets and offer only what he may take;
// where a message can be refused, it says so.

namespace game {

struct EventMsg : IMessage {
    std::int64_t eventId = 0;
};

// --- Marble board
struct EventMarbleMsg : EventMsg {  // the dice are thrown
    std::int16_t currentPos = 0;    // from 0, as `tableList` counts
    std::int16_t move = 0;
    RowList<EventMarbleBoard> tableList;  // the board, from its start
};
struct EventMarbleRewardMsg : EventMsg {  // for rounds
    EventMarble table;
};
struct EventMarbleAddMsg : IMessage {  // a die was earned in stages
    std::int16_t dice = 0;             // today's how many
};

// --- Roulette
struct EventRouletteMsg : EventMsg {
    std::int16_t count = 0;  // spins with this one
    GachaTable table;
};
struct EventRouletteRewardMsg : EventMsg {  // for spins
    std::int16_t count = 0;                 // how many it takes
    EventRouletteTable table;
};
struct EventRouletteAddMsg : IMessage {  // a spin was earned in stages
    std::int16_t roulette = 0;           // today's how many
};

// --- Draws, and what is bought with things found in stages
struct EventBombMsg : EventMsg {
    std::int32_t useCnt = 0;  // bombs
    GachaTable table;
};
struct EventFortuneMsg : EventMsg {
    std::int16_t level = 0;  // from 1
    GachaTable table;
};
struct EventCapsuleMsg : EventMsg {
    std::int16_t type = 0;  // 0: for quests, 1: for an advertisement
    std::int16_t picked = 0;
    RewardItem reward;
};
struct EventMagicPotMsg : EventMsg {
    std::int16_t type = 0;   // row of EventMagicpotTable
    std::int32_t price = 0;  // herbs
    RewardItem reward;
};
struct EventMagicPotAddMsg : IMessage {  // herbs were earned
    std::int16_t type = 0;               // 0: for broken blocks, 1: for an advertisement
    std::int16_t no = 0;                 // today's how many
};
struct EventTreasureMsg : EventMsg {
    std::int16_t type = 0;  // row of EventTreasureTable
    RewardItem reward;
};
struct EventFloristMsg : EventMsg {
    EventFloristTable table;
};

// --- Bingo, and the clock that wakes up
struct EventBingoMsg : EventMsg {  // a line is full
    EventBingoRewardTable table;
};
struct EventWakeMsg : EventMsg {
    std::int16_t stageId = 0;  // of the battery
    GachaTable table;
};
struct EventWakeRewardMsg : EventMsg {
    EventWakeTable table;
};

// --- Waffles and the night shift. False: it can't be paid or taken now, and nothing has changed.
struct EventWaffleGachaMsg : EventMsg {
    EventWaffleGachaTable table;
    engine::Function<void(int itemId, int count)> PlayGachaRewardAni;  // shows what was drawn
};
struct EventWaffleRewardMsg : EventMsg {  // for draws
    EventWaffleTable table;
};
struct EventNightShiftQuestRewardMsg : EventMsg {
    std::int32_t index = 0;  // within the day's quests
    EventNightShiftQuestTable table;
};
struct EventNightShiftRewardMsg : EventMsg {  // for quests
    EventNightShiftTable table;
};

}  // namespace game
