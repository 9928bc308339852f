#include "game/player/events/EventState.h"
#include "game/player/events/WakeEvent.h"

namespace game {
namespace {

using WakeEvent = EventState;

TEST_F(WakeEvent, GivesWhatWasWon) {
    const GachaTable draw{.itemId = kPrize, .count = 3};
    Check({
        {.name = "battery",
         .event = "WAKE",
         .before = {{today}, {}, {5}, {7, 8}},
         .after = {{today}, {8}, {5}, {7, 8}},
         .prizes = 3,
         .send = Sending<EventWakeMsg>([=](auto& m) {
             m.stageId = 8;
             m.table = draw;
         }),
         .refused = {{{today}, {}, {5}, {7}}, {{today}, {8}, {5}, {7, 8}}}},
        {.name = "step of the clock",
         .event = "WAKE",
         .before = {{today}, {}, {5}},
         .after = {{today}, {}, {5, 10}},
         .prizes = 3,
         .send = Sending<EventWakeRewardMsg>(
             [](auto& m) { m.table = {.requireCount = 10, .rewardId = kPrize, .rewardCount = 3}; }),
         .last = 10,
         .lastAfter = 10,
         .refused = {{{today}, {}, {10}}}},
    });
}

TEST_F(WakeEvent, StarsTurnTheHandsAndChargeBatteries) {
    const EventApiData& record = Begin("WAKE", {{today}, {}, {}});
    CachingManager::CountStageInEvents({.stageId = 1, .isWon = false, .stars = 0});
    for (const int stage : {2, 3, 3, 4, 5, 6, 7}) {
        CachingManager::CountStageInEvents({.stageId = stage, .isWon = true, .stars = stage == 2 ? 2 : 3});
    }
    EXPECT_EQ(record.last, 20);
    EXPECT_EQ(record.data, (Rows{{today}, {}, {}, {3, 4, 5, 6, 7}}));
    CachingManager::CountStageInEvents({.stageId = 8, .isWon = true, .stars = 3});
    EXPECT_EQ(record.data[WakeCell::kMissions].size(), 5u);
}

}  // namespace
}  // namespace game
