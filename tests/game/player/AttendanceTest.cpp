#include "game/flow/UIEvent.h"
#include "game/player/AdRecords.h"
#include "game/player/Attendance.h"
#include "game/player/Goods.h"
#include "game/player/PlayerState.h"
#include "game/player/Stages.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

using namespace CachingManager;

struct AttendanceTest : PlayerState {
    AttendanceTest() {
        Table<AttendancePresentTable>({{.index = 1}, {.index = 2}});
        GameTableManager::AttendancePresentTableWrapping();
        GameTableManager::SetConfiguration(MakeRow(SystemConfiguration()));
        Table<StageScheduleTable>({{.index = 1, .openStage = 10'020}});
        GameTableManager::NormalMaxStageSchedualeWrapping();
        state.stageCache.final = 10'006;
        SetNormalMaxStage();
        StartDay("2026-01-05 12:00:00");
    }
    void StartDay(const char* moment) {
        SetUtc(Utc(moment));
        time.StartTime();
    }
};

TEST_F(AttendanceTest, CountsEachDayOnceAsLongAsThereArePresents) {
    SetLastAttend();
    SetLastAttend();
    EXPECT_EQ(GetLastAttend(), 1);
    EXPECT_EQ(GetAttendCache().lastAttend, 20'260'106);
    StartDay("2026-01-06 00:00:00");
    SetLastAttend();
    StartDay("2026-01-07 00:00:00");
    SetLastAttend();
    EXPECT_EQ(GetLastAttend(), 2);
    EXPECT_EQ(GetAttendCache().lastAttend, 20'260'108);
}

TEST_F(AttendanceTest, AClockThatWasAheadCostsNoDay) {
    StartDay("2031-01-05 12:00:00");
    SetLastAttend();
    SetLoginRewardLastAttend();
    StartDay("2026-01-05 12:00:00");
    SetLastAttend();
    EXPECT_EQ(GetLoginRewardLastAttend(), time.DayExpire());
    StartDay("2026-01-06 12:00:00");
    SetLastAttend();
    EXPECT_LT(GetLoginRewardLastAttend(), time.DayExpire());
    EXPECT_EQ(GetLastAttend(), 2);
}

TEST_F(AttendanceTest, TodayAndTomorrowInTurnBringTwoRewards) {
    int rewards = 0;
    for (int start = 0; start < 60; ++start) {
        StartDay(start % 2 ? "2026-01-06 12:00:00" : "2026-01-05 12:00:00");
        SetLastAttend();
        if (GetLoginRewardLastAttend() >= time.DayExpire()) continue;
        SetLoginRewardLastAttend();
        ++rewards;
    }
    EXPECT_EQ(rewards, 2);
    EXPECT_EQ(GetLastAttend(), 2);
}

TEST_F(AttendanceTest, ThePassBeginsAnewOnTheDayAfterAllOfItIsTaken) {
    conf.attendanceId = 40;
    GameTableManager::SetConfiguration(MakeRow(conf));
    Table<ItemTable>({{.index = 40, .baseId = 40}});
    AddItem(40, 1);
    const auto come = [this](const char* day) {
        StartDay(day);
        SetLastAttend();
        return GetLastAttend();
    };
    EXPECT_EQ(come("2026-01-05 12:00:00"), 1);
    EXPECT_EQ(come("2026-03-06 12:00:00"), 2);
    for (const int step : {1, 2}) AddBattlePassFree(step);
    AddBattlePassPaid(2);
    EXPECT_EQ(come("2027-03-07 12:00:00"), 2);  // one reward is left
    AddBattlePassPaid(1);
    EXPECT_TRUE(IsPassFinished());
    EXPECT_EQ(come("2027-03-07 23:00:00"), 2);
    EXPECT_EQ(come("2027-03-08 00:00:00"), 1);
    EXPECT_FALSE(IsAttendReceive(1, true) || IsAttendReceive(1, false));
}

TEST_F(AttendanceTest, ThePassOutlastsAClockThatIsWrongForAMoment) {
    SetLastAttend();
    AddBattlePassFree(1);
    for (const char* moment : {"2026-02-10 12:00:00", "2025-11-20 12:00:00", "2031-01-05 12:00:00"}) {
        StartDay(moment);
        SetLastAttend();
        EXPECT_TRUE(IsAttendReceive(1, true)) << moment;
    }
}

TEST_F(AttendanceTest, TellsWhatTheBattlePassStillHolds) {
    EXPECT_FALSE(IsBattlePassRecivedItem());
    SetLastAttend();
    EXPECT_TRUE(IsBattlePassRecivedItem());
    AddBattlePassFree(1);
    AddBattlePassFree(1);
    EXPECT_EQ(GetAttendReceiveCount(true), 1);
    EXPECT_FALSE(IsBattlePassRecivedItem());  // the paid track needs a ticket
}

TEST_F(AttendanceTest, AdvertisementsAreCountedAnewEveryDay) {
    struct Hearer {
        void OnNewDay() { ++days; }
        int days = 0;
    } hearer;
    UIEvent::AddEvent<EventFreeContinueAdCount, &Hearer::OnNewDay>(hearer);
    AdRewardInfoExpireRefrsh();
    EXPECT_EQ(hearer.days, 1);
    SetAdRewardCache(AdApiType::SHOP_GOLD, 2);
    SetAdRewardCache(AdApiType::SHOP_GOLD, 0);
    AdRewardInfoExpireRefrsh();
    EXPECT_EQ(GetAdRewardCache(AdApiType::SHOP_GOLD)->count, 2);
    EXPECT_EQ(hearer.days, 1);
    StartDay("2026-01-06 00:00:00");
    AdRewardInfoExpireRefrsh();
    EXPECT_EQ(GetAdRewardCache(AdApiType::SHOP_GOLD), nullptr);
    EXPECT_EQ(hearer.days, 2);
    UIEvent::RemoveEvent<EventFreeContinueAdCount, &Hearer::OnNewDay>(hearer);
}

TEST_F(AttendanceTest, RemembersWhenItWasLastPlayed) {
    SetGiftInfo(5, 10, 100);
    EXPECT_EQ(GetLastGamePlayTime(), 0);  // nobody has played here: the server's time isn't taken over
    DirtyCaching();
    EXPECT_EQ(GetLastGamePlayTime(), Now());
    SetUtc(Now() - 60);
    DirtyCaching();
    EXPECT_EQ(GetLastGamePlayTime(), Now() + 60);
}

}  // namespace
}  // namespace game
