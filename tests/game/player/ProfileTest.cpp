#include "game/player/PlayerState.h"
#include "game/player/Profile.h"

namespace game {
namespace {

using namespace CachingManager;

using ProfileTest = PlayerState;

TEST_F(ProfileTest, FinishedStepsSurviveADownload) {
    state.userCache.user.tutorials = " 3, 5,x,5 ";  // after a download, only this text lists the steps
    AddTutorialCache(std::vector<int>{7, 3});
    EXPECT_EQ(state.userCache.user.tutorials, "3,5,7");
    EXPECT_TRUE(IsCompleteStep(5));
    EXPECT_FALSE(IsCompleteStep(4));
}

TEST_F(ProfileTest, AnEmptyNameChangesNothing) {
    SetUserName("Ann");
    SetUserName("");
    EXPECT_EQ(GetUserName(), "Ann");
}

TEST_F(ProfileTest, TheServersZoneCountsOnlyWhereThereIsNone) {
    state.playGameInfoCache = {};
    EXPECT_FALSE(IsEqualServerTimeZone());
    SetLoginTimeZone("Asia/Seoul", 9 * kHour);
    EXPECT_TRUE(IsEqualServerTimeZone());
    SetLoginTimeZone("Asia/Tokyo", 9 * kHour);
    EXPECT_EQ(GetTimeZone(), "Asia/Seoul");
    EXPECT_FALSE(IsEqualServerTimeZone());
}

}  // namespace
}  // namespace game
