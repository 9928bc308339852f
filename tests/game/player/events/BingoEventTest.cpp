#include "game/player/events/BingoEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

using BingoEvent = EventState;

TEST_F(BingoEvent, GivesWhatAFullLineBrings) {
    const EventRow progress(9);
    Check({
        {.name = "line",
         .event = "BINGO",
         .before = {{1}, progress, {1001, 1002, 1003}, {4}},
         .after = {{1}, progress, {1001, 1002, 1003}, {4, 8}},
         .prizes = 3,
         .send = Sending<EventBingoMsg>([](auto& m) {
             m.table = {.index = 8, .rewardId = kPrize, .rewardCount = 3, .questList = {1001, 1003}};
         }),
         .refused = {{{1}, progress, {1001, 1002}, {4}}, {{1}, progress, {1001, 1003}, {8}}}},
    });
}

}  // namespace
}  // namespace game
