#include "game/player/events/BingoEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

using BingoEvent = EventState;

TEST_F(BingoEvent, GivesWhatWasWon) {
    Check({
        {"line",
         "BINGO",
         {{1}, EventRow(9), {}, {4}},
         {{1}, EventRow(9), {}, {4, 8}},
         3,
         Sending<EventBingoMsg>(
             [](auto& m) { m.table = {.index = 8, .rewardId = kPrize, .rewardCount = 3}; })},
    });
}

}  // namespace
}  // namespace game
