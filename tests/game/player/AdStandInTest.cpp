#include "game/player/AdStandIn.h"
#include "game/player/Attendance.h"
#include "game/player/PlayerState.h"

namespace game {
namespace {

struct AdStandInTest : PlayerState {
    AdStandInTest() {
        conf.continueCommercial = 2;
        GameTableManager::SetConfiguration(MakeRow(conf));
        GameTableManager::SetConfiguration(MakeRow(SystemConfiguration{}));
    }
    int Watch() {
        int rewards = 0;
        for (int tap = 0; tap < 3; ++tap) {  // one plays already
            AdManager::Get().ShowRewardedAd(AdApiType::STAGE_CONTINUE, [&] { ++rewards; });
        }
        EXPECT_EQ(rewards, 0);
        runtime.RunFor(3);
        return rewards;
    }
    AdStandIn ads;
};

TEST_F(AdStandInTest, EndsAsItIsToldAndOnlySoOftenADay) {
    EXPECT_EQ(Watch(), 1);
    ads.outcome = AdOutcome::Cancelled;
    EXPECT_EQ(Watch(), 0);
    ads.outcome = AdOutcome::Watched;

    ads.Deduction(AdApiType::STAGE_CONTINUE);
    ads.Deduction(AdApiType::STAGE_CONTINUE);
    EXPECT_EQ(ads.GetAdRecordRemainCount(AdApiType::STAGE_CONTINUE), 0);
    EXPECT_EQ(Watch(), 0);
    CachingManager::ExprieRefrsh();  // the next day
    EXPECT_EQ(Watch(), 1);
}

}  // namespace
}  // namespace game
