#pragma once

#include <cstdint>

#include "game/flow/IMessage.h"
#include "game/tables/EventTables.h"

namespace game {

// The dice are thrown on the marble board.
struct EventMarbleMsg : IMessage {
    std::int64_t eventId = 0;
    std::int16_t currentPos = 0;  // from 0, as `tableList` counts
    std::int16_t move = 0;
    RowList<EventMarbleBoard> tableList;  // the board, from its start
};

}  // namespace game
