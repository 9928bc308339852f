#include "game/player/Stages.h"

#include <algorithm>

#include "game/flow/UIEvent.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/Singleton.h"
#include "game/player/CachingManager.h"
#include "game/player/Profile.h"
#include "game/services/Now.h"
#include "game/tables/ConfigurationTables.h"

namespace game::CachingManager {
namespace {

constexpr std::int64_t kStartChallengeModeTime = 1'604'502'000;  // 2020-11-04 15:00 UTC
constexpr std::int64_t kWeekTime = 7 * 86'400;
constexpr int kScheduledWeeks = 50;
constexpr int kFirstChallengeIndex = 20'000;

// What counts for this run only.
struct StageSession : Singleton<StageSession> {
    int normalMaxStage = 0;
    StageModeType lastSelectStageMode = StageModeType::Normal;
    int lastSelectStage = 0;
    int challengeWeek = 0;  // of the schedule
};

StageSession& Session() {
    return StageSession::Instance();
}
StageCache& Stages() {
    return GameCache().stageCache;
}

int MaxChallengeStep() {
    return GameTableManager::ContentsConf()->maxChallengeStep;
}

std::int64_t CurrentSeasonEnd() {
    return GetCurrentChallengeWeek() * kWeekTime + kStartChallengeModeTime;
}

// What was earned in the season that ends then. One that a clock set wrong has left for a moment comes back.
ChallengeTapData ComeToSeason(std::int64_t end) {
    constexpr std::size_t kKept = 4;
    std::vector<ChallengeTapData>& others = GameCache().playGameInfoCache.seasons;
    if (Stages().challenge.finalStage > 0) others.push_back(Stages().challenge);
    ChallengeTapData present{.season = end};
    const auto isPresent = [end](const ChallengeTapData& other) { return other.season == end; };
    if (const auto known = std::find_if(others.begin(), others.end(), isPresent); known != others.end()) {
        present = *known;
        others.erase(known);
    }
    if (others.size() > kKept) others.erase(others.begin());
    return present;
}

std::vector<RankData> SortedByRank(std::vector<RankData> ranking) {
    std::stable_sort(ranking.begin(), ranking.end(),
                     [](const RankData& a, const RankData& b) { return a.rank < b.rank; });
    return ranking;
}

}  // namespace

// --- Normal stages

void SetFinalStage(int finalStage) {
    if (finalStage <= Stages().final) return;
    Stages().final = static_cast<std::int16_t>(finalStage);
    GameCache().inventoryCache.pice.finalStage = Stages().final;
}

int GetBestClearStageNormal() {
    return Stages().final;
}

int GetBestStageNormal() {
    const int best = Stages().final;
    const int last = GetNormalMaxStage();
    if (last == 0) return best;  // no stages are known yet
    return best >= last ? last : std::max(best + 1, kStartStageIndex);
}

int GetBestStageNormalNum() {
    return ConvertStageNum(GetBestStageNormal());
}

int ConvertStageNum(int stageIndex) {
    return stageIndex > kStartStageIndex ? stageIndex - (kStartStageIndex - 1) : 1;
}

int ConvertStageIndex(int stageNum) {
    return stageNum + (kStartStageIndex - 1);
}

void SetNormalMaxStage() {
    Session().normalMaxStage = GameTableManager::GetMaxStageIndex();
}

int GetNormalMaxStage() {
    return Session().normalMaxStage;
}

void GetBestStageInfo(StageModeType& mode, int& index) {
    const int best = Stages().final;
    if (best < GetNormalMaxStage()) {
        mode = StageModeType::Normal;
        index = std::max(best + 1, kStartStageIndex);
    } else {
        mode = StageModeType::Challenge;
        index = GetChallengeStep();
    }
}

void SetLastSelectStage(StageModeType mode, int stage) {
    Session().lastSelectStageMode = mode;
    if (mode != StageModeType::Normal) {
        const int scheduled = GetChallengeStageIndex(stage);
        stage = scheduled ? scheduled : stage + kFirstChallengeIndex;
    }
    Session().lastSelectStage = stage;
}

void GetLastSelectStage(StageModeType& mode, int& index) {
    mode = Session().lastSelectStageMode;
    index = Session().lastSelectStage;
}

// --- The reward for clearing a stage

bool IsStageClearGachaReward(int stageIndex) {
    return Stages().final >= stageIndex && Stages().rewardedStage < stageIndex;
}

void SetClearGachaStage(int stageIndex) {
    if (stageIndex > Stages().rewardedStage) Stages().rewardedStage = static_cast<std::int16_t>(stageIndex);
}

int GetClearGachaStage() {
    return Stages().rewardedStage;
}

// --- The losing streak

int GetConsDefeats() {
    return GameCache().userCache.user.consDefeats;
}

void SetConsDefeat(int result, int stage) {
    constexpr int kCleared = 1;
    const UserTabData& user = GameCache().userCache.user;
    const bool goesOn = result != kCleared && stage == user.consDefStage;
    ConsDefeatFromServerSync(stage, goesOn ? user.consDefeats + 1 : 0);
}

void ConsDefeatFromServerSync(int stage, int count) {
    UserTabData& user = GameCache().userCache.user;
    user.consDefStage = static_cast<std::int16_t>(stage);
    user.consDefeats = static_cast<std::int16_t>(std::min(count, INT16_MAX));
}

// --- The challenge

int GetChallengeStep() {
    return std::min(Stages().challenge.finalStage + 1, MaxChallengeStep());
}

bool IsMaxChallengeStage() {
    return Stages().challenge.finalStage >= MaxChallengeStep();
}

void SetChallengeStep() {
    ++Stages().challenge.finalStage;
}

int GetStageGrade() {
    return Stages().challenge.finalStage;
}

int GetTrophyCount() {
    return Stages().challenge.trophy;
}

// They change his place: the ranking that is known is old.
void AddTrophyCount(int count) {
    Stages().challenge.trophy += count;
    Stages().challengeInfo.rankingChangeTime = 0;
}

int GetChallengeStageIndex(int index) {
    const Row<ChallengeSchedule> week =
        GameTableManager::GetNullableData<ChallengeSchedule>(Session().challengeWeek);
    return week && IsInOfRange(week->specialStage, index)
               ? week->specialStage[static_cast<std::size_t>(index)]
               : 0;
}

std::int64_t GetCurrentChallengeWeek() {
    const std::int64_t now = Now();
    return now < kStartChallengeModeTime ? 1 : (now - kStartChallengeModeTime) / kWeekTime + 1;
}

int GetScheduledChallengeWeek() {
    return Session().challengeWeek;
}

std::int64_t GetChallengeEndTime() {
    return Stages().challenge.season;
}

bool CheckChallengeInfoExpire() {
    return CheckChallengeInfoExpire(Stages().challenge.season);
}

bool CheckChallengeInfoExpire(std::int64_t season) {
    return season != CurrentSeasonEnd();
}

void ChallengeInfoExpireRefrsh() {
    const bool isNewSeason = CheckChallengeInfoExpire();
    if (isNewSeason || GetNormalMaxStage() == 0) SetNormalMaxStage();
    if (isNewSeason) {
        ChallengeData& info = Stages().challengeInfo;
        info.rankingChangeTime = 0;
        info.ranking.clear();
        info.myRanking.clear();
        Stages().challenge = ComeToSeason(CurrentSeasonEnd());
        UIEvent::Invoke<EventLobbyRefresh>();
    }
    Session().challengeWeek = static_cast<int>((GetCurrentChallengeWeek() - 1) % kScheduledWeeks) + 1;
}

ChallengeTapData NewChallengeTapData() {
    return {.season = CurrentSeasonEnd()};
}

void SetChallengeInfo(const RSChallengeInfoBody& info) {
    if (info.season != Stages().challenge.season) ChallengeInfoExpireRefrsh();
    ChallengeData& own = Stages().challengeInfo;
    own.rank = info.rank;
    own.rankingChangeTime = Now();
    own.ranking = SortedByRank(info.top100);
}

// He may have risen or fallen since the best were listed: then that list is old.
void SetChallengeMyRankInfo(const RSChallengeMyRankPacketBody& info) {
    ChallengeData& own = Stages().challengeInfo;
    own.myRanking = SortedByRank(info.myRank);
    const auto row = std::ranges::find(own.myRanking, GetUserName(), &RankData::name);
    if (row == own.myRanking.end() || row->rank == own.rank) return;
    own.rank = row->rank;
    own.rankingChangeTime = 0;
}

std::int64_t GetChangeRankingTime() {
    return Stages().challengeInfo.rankingChangeTime;
}
const std::vector<RankData>& GetRankingList() {
    return Stages().challengeInfo.ranking;
}
const std::vector<RankData>& GetMyRankingList() {
    return Stages().challengeInfo.myRanking;
}
int GetRanking() {
    return Stages().challengeInfo.rank;
}
const ChallengeData& GetLastChallengeInfo() {
    return Stages().challengeInfo;
}

}  // namespace game::CachingManager
