#pragma once

#include <cstdint>
#include <vector>

#include "game/net/records/ChallengeRecords.h"

// The league: a challenge of some steps, which begins anew every week. Steps are counted from 1; a grade is
// how many are cleared.
namespace game::CachingManager {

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

// --- The ranking
void SetChallengeInfo(const RSChallengeInfoBody& info);
void SetChallengeMyRankInfo(const RSChallengeMyRankPacketBody& info);
std::int64_t GetChangeRankingTime();
const std::vector<RankData>& GetRankingList();
const std::vector<RankData>& GetMyRankingList();
int GetRanking();
const ChallengeData& GetLastChallengeInfo();

}  // namespace game::CachingManager
