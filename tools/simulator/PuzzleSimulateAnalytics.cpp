#include "simulator/PuzzleSimulateAnalytics.h"

#include <algorithm>
#include <cmath>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "simulator/PuzzleSimulateTask.h"

namespace game {
namespace {

const engine::DescribedClasses<SimulatedGame> kClasses;

float Now() {
    return engine::ToSeconds(engine::Runtime::Get().clock.GameTime());
}

template <class T>
void Widen(T value, T& least, T& most) {
    least = std::min(least, value);
    most = std::max(most, value);
}

}  // namespace

void PuzzleSimulateAnalytics::Initialize(PuzzleSimulateTask* task) {
    const int result = mCurrentStageResult, limitedRegen = mCurrentStageLimitedRegen;
    *this = {};
    mCurrentStageResult = result;
    mCurrentStageLimitedRegen = limitedRegen;
    mSimulateTask = task;
}

// --- The running game

void PuzzleSimulateAnalytics::OnStageStart() {
    mStartTime = Now();
    mIsSuccAwardSpecial = false;
    CurrentUsedSkillCount = CurrentMarkCount = 0;
    CurrentMatchedCounts.Clear();
    CurrentRandomColorCounts.Clear();
}

void PuzzleSimulateAnalytics::CurrentPerformSync() {
    CurrentPerformBomb = mSimulateTask->CurrentPerformBomb;
    CurrentPerformMove = std::max(0, mSimulateTask->CurrentPerformMove - CurrentPerformBomb);
}

void PuzzleSimulateAnalytics::OnStartAwardSpecial() {
    mIsSuccAwardSpecial = true;
    CurrentPerformSync();
    CurrentSuccBaseScore = static_cast<std::uint32_t>(mSimulateTask->CurrentScore()->score);
}

void PuzzleSimulateAnalytics::OnGameResult(int result) {
    if (!mSimulateTask) return;
    const PuzzleSimulateTask& task = *mSimulateTask;
    SimulatedGame game = *this;
    const auto score = static_cast<std::uint32_t>(task.CurrentScore()->score);
    if (!mIsSuccAwardSpecial) {
        CurrentPerformSync();
        game.CurrentPerformMove = CurrentPerformMove;
        game.CurrentPerformBomb = CurrentPerformBomb;
    }
    const bool isWon = result == 1;
    const int regens = task.ContinueRegenCount();
    game.mCurrentStageResult = result;
    game.mCurrentStageLimitedRegen = !isWon && regens >= task.Config().mRegenLimitCount ? regens : 0;
    if (!mIsSuccAwardSpecial) game.CurrentSuccBaseScore = isWon ? score : 0;
    game.CurrentSuccBonusScore =
        score > game.CurrentSuccBaseScore && isWon ? score - game.CurrentSuccBaseScore : 0;
    game.CurrentFailedBaseScore = isWon ? 0 : score;
    game.CurrentSuccRemainTurns = isWon ? task.RemainTurns() : 0;
    game.CurrentRegenCount = task.CurrentRegenCount;
    game.CurrentElapsedTime = Now() - mStartTime;

    game.LastSelectedStage = task.LastSelectedStage;
    game.playNumber = task.PlayNumber();
    game.allocationTurns = task.CurrentProperty.GetStageLimitTurnCount(task.Config());
    game.phase = task.CurrentScroller() ? task.CurrentScroller()->CurrentPhaseNum : 1;
    game.maps = task.CurrentMap()->mapId;
    game.stars = isWon ? task.StarsOf(static_cast<int>(score)) : 0;
    Add(game);
}

// --- The sums

void PuzzleSimulateAnalytics::Add(const SimulatedGame& game) {
    static_cast<SimulatedGame&>(*this) = game;
    for (const int map : game.maps) mTotalFailedPhases.Add(map, 0);
    ++mTotalStageLoopCount;
    if (game.mCurrentStageResult == 1) {
        ++mTotalSuccCount;
        mTotalSuccBaseScore += game.CurrentSuccBaseScore;
        mTotalSuccBonusScore += game.CurrentSuccBonusScore;
        mTotalSuccUsedTurns += static_cast<std::uint64_t>(game.GetCurrentUsedTurns());
        mTotalSuccRemainTurns += game.CurrentSuccRemainTurns;
        Widen(static_cast<int>(game.CurrentSuccBaseScore + game.CurrentSuccBonusScore), mMinSuccTotalScore,
              mMaxSuccTotalScore);
        Widen(game.GetCurrentUsedTurns(), mMinSuccUsedTurns, mMaxSuccUsedTurns);
    } else {
        ++mTotalFailedCount;
        mTotalFailedScore += game.CurrentFailedBaseScore;
        const auto phase = static_cast<std::size_t>(game.phase - 1);
        if (phase < game.maps.size()) ++mTotalFailedPhases[game.maps[phase]];
    }
    mTotalPerformMove += game.CurrentPerformMove;
    mTotalPerformBomb += game.CurrentPerformBomb;
    mTotalRegenCount += game.CurrentRegenCount;
    mTotalElapsedTime += game.CurrentElapsedTime;
    Widen(game.CurrentPerformMove, mMinPerformMove, mMaxPerformMove);
    Widen(game.CurrentPerformBomb, mMinPerformBomb, mMaxPerformBomb);
    Widen(game.GetCurrentUsedTurns(), mMinPerformTurn, mMaxPerformTurn);
    Widen(game.CurrentRegenCount, mMinRegenCount, mMaxRegenCount);
    Widen(game.CurrentElapsedTime, mMinElapsedTime, mMaxElapsedTime);
}

int PuzzleSimulateAnalytics::GetSuccPercent() const {
    return mTotalStageLoopCount < 1 ? 0 : std::min(100, mTotalSuccCount * 100 / mTotalStageLoopCount);
}

std::string PuzzleSimulateAnalytics::GetFailedPhaseInfo() const {
    if (mTotalFailedPhases.empty()) return "(n/a)";
    std::string text;
    for (const auto& [map, count] : mTotalFailedPhases) {
        text += (text.empty() ? "(" : ",") + std::to_string(map);
    }
    return text + ")";
}

}  // namespace game
