#include "game/player/events/BombEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

using BombEvent = EventState;

TEST_F(BombEvent, EachPrizeCostsMoreThanTheOneBefore) {
    Check({
        {.name = "safe",
         .event = "BOMB",
         .before = {{130}, {1}},
         .after = {{10}, {2}},
         .prizes = 3,
         .send = Sending<EventBombMsg>([](auto& m) {
             m.useCnt = 120;
             m.table = {.itemId = kPrize, .count = 3};
         }),
         .refused = {{{119}, {1}}, {{130}, {2}}, {{999}, {2}}, {{999}, {0}}, {{99999}, {20}}}},
    });
}

}  // namespace
}  // namespace game
