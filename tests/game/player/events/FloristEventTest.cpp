#include "game/player/events/EventState.h"
#include "game/player/events/FloristEvent.h"

namespace game {
namespace {

using FloristEvent = EventState;

TEST_F(FloristEvent, GivesWhatWasWon) {
    const EventFloristTable flower{.price = 20, .index = 8, .itemId = kPrize, .itemCount = 3};
    const auto buyFlower = Sending<EventFloristMsg>([=](auto& m) { m.table = flower; });
    Check({
        {"first flower", "FLORIST", {{today}, {50}, {9}, {2}}, {{today}, {30}, {9, 8}, {2, 1}}, 3, buyFlower},
        {"second flower",
         "FLORIST",
         {{today}, {50}, {8, 9}, {1}},
         {{today}, {30}, {8, 9}, {2, 0}},
         3,
         buyFlower},
    });
}

}  // namespace
}  // namespace game
