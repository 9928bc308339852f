#include "game/player/events/EventState.h"
#include "game/player/events/FloristEvent.h"

namespace game {
namespace {

using FloristEvent = EventState;

TEST_F(FloristEvent, GivesWhatWasWon) {
    const EventFloristTable flower{
        .price = 20, .index = 8, .itemId = kPrize, .itemCount = 3, .limitCount = 2};
    const auto buyFlower = Sending<EventFloristMsg>([=](auto& m) { m.table = flower; });
    Check({
        {.name = "first flower",
         .event = "FLORIST",
         .before = {{today}, {50}, {9}, {2}},
         .after = {{today}, {30}, {9, 8}, {2, 1}},
         .prizes = 3,
         .send = buyFlower,
         .refused = {{{today}, {19}, {9}, {2}}, {{today}, {50}, {9, 8}, {2, 2}}}},
        {.name = "second flower",
         .event = "FLORIST",
         .before = {{today}, {50}, {8, 9}, {1}},
         .after = {{today}, {30}, {8, 9}, {2, 0}},
         .prizes = 3,
         .send = buyFlower,
         .refused = {{{today}, {50}, {8, 9}, {2, 0}}}},
    });
}

}  // namespace
}  // namespace game
