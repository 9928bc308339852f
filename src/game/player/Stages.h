#pragma once

#include <cstdint>
#include <vector>

#include "game/net/records/ChallengeRecords.h"
#include "game/tables/StageTables.h"

// How far the player got: normal stages, the weekly challenge, and what he last chose to play.
//
// Normal stages have the indexes from 10001 on and the numbers from 1 on. The challenge has steps, counted
// from 1, and grades: the steps cleared.
namespace game::CachingManager {

constexpr int kStartStageIndex = 10'001;

// --- Normal stages
void SetFinalStage(int finalStage);  // cleared; an earlier one changes nothing
int GetBestClearStageNormal();       // 0 before the first
int GetBestStageNormal();            // the one that is offered next
int GetBestStageNormalNum();
int ConvertStageNum(int stageIndex);
int ConvertStageIndex(int stageNum);
void SetNormalMaxStage();  // the last one that is open now
int GetNormalMaxStage();

// What is played next: when all normal stages are cleared, the challenge.
void GetBestStageInfo(StageModeType& mode, int& index);
// `stage` is an index, or a grade of the challenge, which becomes this week's stage.
void SetLastSelectStage(StageModeType mode, int stage);
void GetLastSelectStage(StageModeType& mode, int& index);

// --- The reward for clearing a stage
bool IsStageClearGachaReward(int stageIndex);
void SetClearGachaStage(int stageIndex);
int GetClearGachaStage();

// --- The losing streak: how often a stage was lost again
int GetConsDefeats();
void SetConsDefeat(int result, int stage);
void ConsDefeatFromServerSync(int stage, int count);

// --- The challenge, a season a week
int GetChallengeStep();
bool IsMaxChallengeStage();
void SetChallengeStep();  // one more was cleared
int GetStageGrade();
int GetTrophyCount();
void AddTrophyCount(int count);
int GetChallengeStageIndex(int index);
std::int64_t GetCurrentChallengeWeek();
int GetScheduledChallengeWeek();  // 1 to 50: the schedule begins again after them
std::int64_t GetChallengeEndTime();
bool CheckChallengeInfoExpire();  // another season has begun
bool CheckChallengeInfoExpire(std::int64_t season);
void ChallengeInfoExpireRefrsh();
ChallengeTapData NewChallengeTapData();

void SetChallengeInfo(const RSChallengeInfoBody& info);
void SetChallengeMyRankInfo(const RSChallengeMyRankPacketBody& info);
std::int64_t GetChangeRankingTime();
const std::vector<RankData>& GetRankingList();
const std::vector<RankData>& GetMyRankingList();
int GetRanking();
const ChallengeData& GetLastChallengeInfo();

}  // namespace game::CachingManager
