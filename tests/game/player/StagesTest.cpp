#include "game/player/Challenge.h"
#include "game/player/PlayerState.h"
#include "game/player/Stages.h"

namespace game {
namespace {

using namespace CachingManager;

struct StagesTest : PlayerState {
    StagesTest() {
        Table<ChallengeSchedule>({{.index = 1, .specialStage = {20'007, 20'008}}});
        Table<StageScheduleTable>({{.index = 1, .openStage = 10'020}});
        GameTableManager::NormalMaxStageSchedualeWrapping();
        GameTableManager::SetConfiguration(MakeRow(SystemConfiguration()));
        conf.maxChallengeStep = 3;
        GameTableManager::SetConfiguration(MakeRow(conf));
    }
    std::pair<StageModeType, int> Best() const {
        std::pair<StageModeType, int> best;
        GetBestStageInfo(best.first, best.second);
        return best;
    }
    int Selected(StageModeType mode, int stage) const {
        SetLastSelectStage(mode, stage);
        GetLastSelectStage(mode, stage);
        return stage;
    }
};

TEST_F(StagesTest, AreOfferedOneAfterTheOtherThenTheChallenge) {
    SetNormalMaxStage();
    EXPECT_EQ(GetBestStageNormal(), 10'001);
    EXPECT_EQ(GetBestStageNormalNum(), 1);
    SetFinalStage(10'006);
    SetFinalStage(10'002);
    EXPECT_EQ(GetBestStageNormalNum(), 7);
    EXPECT_EQ(Best(), std::pair(StageModeType::Normal, 10'007));
    SetFinalStage(10'020);
    EXPECT_EQ(GetBestStageNormal(), 10'020);
    EXPECT_EQ(Best(), std::pair(StageModeType::Challenge, 1));
    for (int step = 0; step < 4; ++step) SetChallengeStep();
    EXPECT_EQ(GetChallengeStep(), 3);
    EXPECT_TRUE(IsMaxChallengeStage());
}

TEST_F(StagesTest, ASeasonIsAWeek) {
    SetUtc(Utc("2020-11-11 14:59:59"));
    ChallengeInfoExpireRefrsh();
    EXPECT_EQ(GetCurrentChallengeWeek(), 1);
    EXPECT_EQ(GetChallengeEndTime(), Now() + 1);
    EXPECT_EQ(Selected(StageModeType::Challenge, 1), 20'008);
    EXPECT_EQ(Selected(StageModeType::Challenge, 3), 20'003);  // not planned

    SetChallengeStep();
    AddTrophyCount(5);
    SetChallengeInfo({.rank = 9, .season = GetChallengeEndTime(), .top100 = {{.rank = 2}, {.rank = 1}}});
    EXPECT_EQ(GetRankingList().front().rank, 1);
    ChallengeInfoExpireRefrsh();
    EXPECT_EQ(GetTrophyCount(), 5);

    SetUtc(Now() + 1);
    ChallengeInfoExpireRefrsh();
    EXPECT_EQ(GetCurrentChallengeWeek(), 2);
    EXPECT_EQ(GetTrophyCount() + GetStageGrade(), 0);
    EXPECT_TRUE(GetRankingList().empty());
    EXPECT_EQ(GetRanking(), 9);

    SetUtc(Now() + 49 * 7 * kDay);  // the plan begins anew
    ChallengeInfoExpireRefrsh();
    EXPECT_EQ(GetCurrentChallengeWeek(), 51);
    EXPECT_EQ(Selected(StageModeType::Challenge, 0), 20'007);
}

TEST_F(StagesTest, ASeasonOutlastsAClockThatIsWrongForAMoment) {
    const std::int64_t now = Now();
    ChallengeInfoExpireRefrsh();
    SetChallengeStep();
    AddTrophyCount(5);
    for (const int days : {-8, 365, -30}) {
        SetUtc(now + days * 24 * kHour);
        ChallengeInfoExpireRefrsh();
        EXPECT_EQ(GetTrophyCount(), 0);
        SetUtc(now);
        ChallengeInfoExpireRefrsh();
        EXPECT_EQ(GetTrophyCount(), 5);
    }
}

TEST_F(StagesTest, ALosingStreakCountsWhatIsLostAgain) {
    const auto after = [](int result, int stage) {
        SetConsDefeat(result, stage);
        return GetConsDefeats();
    };
    EXPECT_EQ(after(0, 10'005), 0);
    EXPECT_EQ(after(0, 10'005), 1);
    EXPECT_EQ(after(-1, 10'005), 2);
    EXPECT_EQ(after(0, 10'004), 0);
    EXPECT_EQ(after(0, 10'004), 1);
    EXPECT_EQ(after(1, 10'004), 0);
}

TEST_F(StagesTest, EachRewardIsTakenOnce) {
    EXPECT_FALSE(IsStageClearGachaReward(10'010));
    SetFinalStage(10'012);
    EXPECT_TRUE(IsStageClearGachaReward(10'010));
    SetClearGachaStage(10'010);
    SetClearGachaStage(10'005);
    EXPECT_FALSE(IsStageClearGachaReward(10'010));
    EXPECT_TRUE(IsStageClearGachaReward(10'011));
}

}  // namespace
}  // namespace game
