#include "game/player/Continue.h"
#include "game/player/Events.h"
#include "game/player/PlayerState.h"

namespace game {
namespace {

struct ContinueTest : PlayerState {};

TEST_F(ContinueTest, CostsMoreEachTimeAndLessAtFirstWhileAnEventRuns) {
    const auto prices = [] {
        std::vector<int> all;
        for (int times = 0; times < 4; ++times) all.push_back(CachingManager::GetContinuePrice(times));
        return all;
    };
    EXPECT_LT(CachingManager::GetContinuePrice(0), 0);
    conf.continueCost = {900, 1900, 2900};
    GameTableManager::SetConfiguration(MakeRow(conf));
    EXPECT_EQ(prices(), (std::vector{900, 1900, 2900, 2900}));
    time.SetRealServerTime(Now());
    CachingManager::SetEventMasterData(std::vector{EventMasterData{
        .name = "CONTINUE", .param1 = 50, .param2 = 450, .id = 1, .begin = Now() - 9, .end = Now() + 9}});
    EXPECT_EQ(prices(), (std::vector{450, 1900, 2900, 2900}));
}

}  // namespace
}  // namespace game
