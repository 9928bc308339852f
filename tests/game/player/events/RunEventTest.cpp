#include "game/player/Stages.h"
#include "game/player/events/EventState.h"
#include "game/player/events/RunEvent.h"

namespace game {
namespace {

using RunEvent = EventState;

// Stage 42 comes next.
TEST_F(RunEvent, GivesAPrizeForStagesClearedSinceItBegan) {
    CachingManager::SetFinalStage(10042);
    Check({
        {.name = "prize",
         .event = "RUN",
         .before = {{10031}, {1}},
         .after = {{10031}, {1, 2}},
         .prizes = 3,
         .send = Sending<EventRunMsg>(
             [](auto& m) { m.table = {.index = 2, .stage = 10, .rewardId = kPrize, .rewardCount = 3}; }),
         .refused = {{{10032}, {1}}, {{10031}, {1, 2}}}},
    });
}

TEST_F(RunEvent, BeginsAtTheNextStage) {
    CachingManager::SetFinalStage(10042);
    Begin("RUN", {});
    CachingManager::CheckEventData();
    EXPECT_EQ(CachingManager::GetEventData(kEvent)->data, (Rows{{10042}, {}}));
}

}  // namespace
}  // namespace game
