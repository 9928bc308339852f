#include "game/player/events/CapsuleEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

using CapsuleEvent = EventState;

TEST_F(CapsuleEvent, GivesWhatWasWon) {
    RewardItem reward;
    reward.itemId = kPrize;
    reward.quantity = 3;
    Check({
        {"capsule for quests",
         "CAPSULE",
         {{today}, {5, 1, 1}, {1003}},
         {{today}, {5, 2, 1}, {1003, 1001}},
         3,
         Sending<EventCapsuleMsg>([=](auto& m) {
             m.picked = 1001;
             m.reward = reward;
         })},
        {"capsule for an advertisement",
         "CAPSULE",
         {{today}, {5, 1, 1}, {}},
         {{today}, {5, 1, 2}, {1001}},
         3,
         Sending<EventCapsuleMsg>([=](auto& m) {
             m.type = 1;
             m.picked = 1001;
             m.reward = reward;
         })},
    });
}

}  // namespace
}  // namespace game
