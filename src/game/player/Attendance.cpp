#include "game/player/Attendance.h"

#include <algorithm>

#include "engine/core/DateTime.h"
#include "game/flow/UIEvent.h"
#include "game/foundation/GenericExtensions.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/player/Profile.h"
#include "game/player/QuestManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/ConfigurationTables.h"

namespace game::CachingManager {
namespace {

int PresentDays() {
    return static_cast<int>(GameTableManager::GetAttendancePresentTable().size());
}

// The pass begins anew for everybody on the same days. Asked with the date after a day, as days are kept.
int PassSeasonOf(int dayAfter) {
    constexpr int kDays = 30;
    const auto first = engine::DateTime::FromParts({.year = 2026, .month = 1, .day = 2});
    const auto date = engine::DateTime::FromParts(
        {.year = dayAfter / 10'000, .month = dayAfter / 100 % 100, .day = dayAfter % 100});
    return date ? static_cast<int>((date->ticks - first->ticks) / (kDays * engine::DateTime::kTicksPerDay))
                : -1;
}

// From the season in which `last` was.
void ComeToPass(int season, const AttendanceCache& last) {
    std::vector<AttendanceCache>& others = GameCache().playGameInfoCache.passes;
    others.push_back(last);
    const AttendanceCache present = ComeBack(
        others, [season](const AttendanceCache& other) { return PassSeasonOf(other.lastAttend) == season; });
    AttendanceCache& attend = GetAttendCache();
    attend.attendCnt = present.attendCnt;
    attend.free = present.free;
    attend.paid = present.paid;
}

void CountDay(int tomorrow) {
    const AttendanceCache last = GetAttendCache();
    if (last.lastAttend == tomorrow) return;
    ServedPeriods& served = Served("attendance");
    const bool wasHere = Contains(served, tomorrow);
    bool isNew = RenewPeriod(GetAttendCache().lastAttend, tomorrow, served);
    if (const int season = PassSeasonOf(tomorrow); PassSeasonOf(last.lastAttend) != season) {
        ComeToPass(season, last);
        isNew = !wasHere;  // also where the clock was ahead before
    }
    if (isNew && GetLastAttend() < PresentDays()) ++GetAttendCache().attendCnt;
    UIEvent::Invoke<EventBattlePassBadge>();
    UIEvent::Invoke<EventAttendBadge>();
}

}  // namespace

AttendanceCache& GetAttendCache() {
    return GameCache().userCache.attend;
}

void SetLastAttend() {
    AttendanceCache& attend = GetAttendCache();
    const int tomorrow = TimeManager::Instance()->DayExpire();
    int rewardDate = attend.lastRewardDate;  // stays behind until today's is taken
    if (!RenewPeriod(rewardDate, tomorrow, Served("reward"))) attend.lastRewardDate = tomorrow;
    if (IsInitialTutorialComplete()) CountDay(tomorrow);
    QuestManager::Instance().UpdateQuest(QuestSubType::Attend, 1, 0);
}

int GetLastAttend() {
    return GetAttendCache().attendCnt;
}

std::int64_t GetLastGamePlayTime() {
    return GetAttendCache().lastTime;
}

// A moment that the server says is still to come was told by a clock that was ahead.
void SetLastGamePlayTime() {
    const TimeManager& time = *TimeManager::Instance();
    std::int64_t& lastTime = GetAttendCache().lastTime;
    lastTime = std::max(lastTime, time.GetCurrentServerTimeLong());
    if (const std::int64_t now = time.GetRealServerTimeLong(); now != 0) lastTime = std::min(lastTime, now);
}

// --- The battle pass

bool HasBattlePass() {
    return GetItemCount(GameTableManager::ContentsConf()->attendanceId) > 0;
}

std::vector<int>& GetAttendList(bool isFree) {
    return isFree ? GetAttendCache().free : GetAttendCache().paid;
}

bool IsAttendReceive(int index, bool isFree) {
    return Contains(GetAttendList(isFree), index);
}

int GetAttendReceiveCount(bool isFree) {
    return static_cast<int>(GetAttendList(isFree).size());
}

void AddBattlePassFree(int index) {
    AddIfNotContains(GetAttendCache().free, index);
}
void AddBattlePassPaid(int index) {
    AddIfNotContains(GetAttendCache().paid, index);
}

bool IsBattlePassRecivedItem() {
    const int days = std::min(PresentDays(), GetLastAttend());
    return (HasBattlePass() && GetAttendReceiveCount(false) < days) || GetAttendReceiveCount(true) < days;
}

// --- Rewards for coming, and for coming back

int GetLoginRewardIndex() {
    return GetAttendCache().lastRewardIndex;
}
void SetLoginRewardIndex(int index) {
    GetAttendCache().lastRewardIndex = index;
}
int GetLoginRewardLastAttend() {
    return GetAttendCache().lastRewardDate;
}
void SetLoginRewardLastAttend() {
    GetAttendCache().lastRewardDate = TimeManager::Instance()->DayExpire();
}

void SetGiftInfo(std::int64_t time, int item, int count) {
    AttendanceCache& attend = GetAttendCache();
    if (attend.lastTime != 0) attend.lastTime = std::max(attend.lastTime, time);
    attend.giftItem = item;
    attend.giftCount = count;
}

void GiftClear() {
    GetAttendCache().giftItem = GetAttendCache().giftCount = 0;
}

}  // namespace game::CachingManager
