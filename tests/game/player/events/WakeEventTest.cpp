#include "game/player/events/EventState.h"
#include "game/player/events/WakeEvent.h"

namespace game {
namespace {

using WakeEvent = EventState;

TEST_F(WakeEvent, GivesWhatWasWon) {
    const GachaTable draw{.itemId = kPrize, .count = 3};
    Check({
        {"battery", "WAKE", {{today}, {}, {5}}, {{today}, {8}, {5}}, 3, Sending<EventWakeMsg>([=](auto& m) {
             m.stageId = 8;
             m.table = draw;
         })},
        {"step of the clock",
         "WAKE",
         {{today}, {}, {5}},
         {{today}, {}, {5, 10}},
         3,
         Sending<EventWakeRewardMsg>(
             [](auto& m) { m.table = {.requireCount = 10, .rewardId = kPrize, .rewardCount = 3}; })},
    });
}

}  // namespace
}  // namespace game
