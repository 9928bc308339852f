#include "game/player/events/EventState.h"
#include "game/player/events/TreasureEvent.h"

namespace game {
namespace {

using TreasureEvent = EventState;

TEST_F(TreasureEvent, GivesWhatWasWon) {
    RewardItem reward;
    reward.itemId = kPrize;
    reward.quantity = 3;
    Check({
        {"treasure",
         "TREASURE",
         {{today}, {31, 32}, {9, 9}, {31}},
         {{today}, {31, 32}, {9, 9}, {31, 32}},
         3,
         Sending<EventTreasureMsg>([=](auto& m) {
             m.type = 32;
             m.reward = reward;
         })},
    });
}

}  // namespace
}  // namespace game
