#include "game/player/events/EventState.h"
#include "game/player/events/TreasureEvent.h"

namespace game {
namespace {

using TreasureEvent = EventState;

TEST_F(TreasureEvent, OpensEachFullBoxOnce) {
    Table<EventTreasureTable>({{.index = 31, .require = 9}, {.index = 32, .require = 9}});
    const EventRow boxes{31, 32};
    Check({
        {.name = "treasure",
         .event = "TREASURE",
         .before = {{today}, boxes, {0, 9}, {31}},
         .after = {{today}, boxes, {0, 9}, {31, 32}},
         .prizes = 3,
         .send = Sending<EventTreasureMsg>([](auto& m) {
             m.type = 32;
             m.reward.itemId = kPrize;
             m.reward.quantity = 3;
         }),
         .refused = {{{today}, boxes, {9, 8}, {}}, {{today}, boxes, {9, 9}, {32}}}},
    });
}

}  // namespace
}  // namespace game
