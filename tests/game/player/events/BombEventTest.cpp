#include "game/player/events/BombEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

using BombEvent = EventState;

TEST_F(BombEvent, GivesWhatWasWon) {
    const GachaTable draw{.itemId = kPrize, .count = 3};
    Check({
        {"strongbox", "BOMB", {{130}, {1}}, {{10}, {2}}, 3, Sending<EventBombMsg>([=](auto& m) {
             m.useCnt = 120;
             m.table = draw;
         })},
    });
}

}  // namespace
}  // namespace game
