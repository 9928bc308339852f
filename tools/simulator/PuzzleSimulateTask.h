#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Enum.h"
#include "engine/core/Random.h"
#include "engine/core/Ref.h"
#include "game/board/BoardHost.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/play/GameState.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/flow/StageHost.h"
#include "simulator/PuzzleSimulateAnalytics.h"
#include "simulator/PuzzleSimulateProperty.h"
#include "simulator/PuzzleSimulateScreen.h"
#include "simulator/PuzzleSimulateSerialize.h"
#include "simulator/SimulateItems.h"

namespace game {

class PuzzleBoard;
class PuzzleSimulator;

ENUM(SimulateTaskState, Idle, Running, Terminated)

// Plays a range of stages by itself, each so many times: the stage of the boards, and the player before them.
// It ends a stage as the game does, only sooner: there are no windows to wait for.
class PuzzleSimulateTask final : public IPuzzleStage, private BoardHost {
  public:
    // What a task plays of its games when several processes share them, and who hears of them. Then it writes
    // no files.
    struct Share {
        int first = 0;  // from 0
        int step = 1;
        std::function<void(const SimulatedGame&)> report;
    };

    std::int16_t LastSelectedStage = 1;  // the row of the stage
    bool AwardSpecialBlocks = true;      // the moves that are left pay, too
    PuzzleSimulateProperty CurrentProperty;
    DESCRIBE(PuzzleSimulateTask, engine::NoBase, LastSelectedStage, AwardSpecialBlocks, CurrentProperty)

    PuzzleSimulateTask() = default;
    ~PuzzleSimulateTask() override;
    PuzzleSimulateTask(const PuzzleSimulateTask&) = delete;
    PuzzleSimulateTask& operator=(const PuzzleSimulateTask&) = delete;

    Share share;
    std::uint64_t seed = 1;  // with the stage and the game's number it decides every game

    int CurrentPerformMove = 0;  // in this game
    int CurrentPerformBomb = 0;
    int CurrentRegenCount = 0;
    PuzzleSimulateAnalytics CurrentAnalytics;
    PuzzleSimulateSerialize CurrentSerialize;

    void SetSimulator(PuzzleSimulator& simulator) { mSimulator = &simulator; }
    void Initialize(int selectedStage);  // 0: the first one
    void OnStageStart();
    void Run();  // once a frame
    void Terminate(bool serialize, bool unloadAssets);
    void OnStageEnd();

    SimulateTaskState CurrentTaskState() const { return mTaskState; }
    StageState CurrentStageState() const { return mStageState; }
    PuzzleBoard* CurrentPhaseBoard() const { return mBoard.Get(); }
    const PuzzleSimulatorConfig& Config() const;
    int PlayNumber() const { return mGame + 1; }
    int RemainTurns() const { return mRemainTurns; }
    int StarsOf(int score) const;  // of a win

    // What the boards tell, for the log.
    void OnPuzzleMatche(const Match& match);
    void OnPuzzleRandomColor(BlockColor color);
    void OnUsedCharSkill() { ++CurrentAnalytics.CurrentUsedSkillCount; }

    // --- For the boards
    bool IsEndGame() const override { return mStageState == StageState::Finished; }
    bool IsGoalsComplete() const override;
    void LoseGame(float delay) override;
    void CheckEndGame() override;
    void StopCheckEndGame() override { mCheckRoutine.Stop(); }
    void SetLimit(int limit) override;
    void UpdateScore(int score) override;
    void StartRegenLevel() override;
    void SuggestedMatch() override { mContinueRegenCount = 0; }
    int UpdateBonusScore(int turnCount) override;
    void ShowCompliment() override;
    void UpdateCompliment(int count) override { mScore.consecutiveMaxCombo = count; }
    void OpenResultPopup(short result, engine::Callback callback) override;
    int CurrentLimit() const override { return mLimit; }
    int ContinueRegenCount() const override { return mContinueRegenCount; }
    GameState* CurrentScore() const override { return &mScore; }
    const StageTableBase* CurrentStage() const override { return mStage.Get(); }
    const StageMapTable* CurrentMap() const override { return mMap.Get(); }
    PuzzleBoardScroller* CurrentScroller() const override { return mScroller.Get(); }
    IPuzzleScreen* CurrentScreen() const override { return &mScreen; }

  private:
    void AddPerformedBomb() override { ++CurrentPerformBomb; }
    void AddMatch(const Match& match) override { OnPuzzleMatche(match); }
    void AddRandomColor(BlockColor color) override { OnPuzzleRandomColor(color); }
    void PlaySound(int) override {}
    void StopMusic() override {}
    void Haptic(HapticTypes, float) override {}

    bool BuildStage();
    void TakeLoneLevel();
    void BeginGame();
    void StartGame();
    void StageStart();
    void RestartGame();
    bool NextSequenceStage();
    void OnChangeStageState(StageState state) { mStageState = state; }

    bool IsTimed() const;
    static engine::Routine Countdown(PuzzleSimulateTask* task);
    static engine::Routine Think(PuzzleSimulateTask* task);
    void PlayTurn();
    bool IsEndless() const;

    static engine::Routine CheckEndRoutine(PuzzleSimulateTask* task);
    void DecideEnd(bool isOutOfMoves);
    void EndGame(bool isEndStage);
    void NextPhase();
    void OnStageAwarding();
    void EndRegenLevel();
    void OnGameResult(int result);
    void OnGameOver();

    PuzzleSimulator* mSimulator = nullptr;
    SimulateTaskState mTaskState = SimulateTaskState::Idle;
    StageState mStageState = StageState::Idle;
    Row<StageTableBase> mStage;
    Row<StageMapTable> mMap;
    mutable GameState mScore;
    mutable PuzzleSimulateScreen mScreen;
    engine::Ref<PuzzleBoardScroller> mScroller;
    engine::Ref<PuzzleBoard> mBoard;  // of the current phase
    engine::Random mChoices;          // the player's
    SimulateItems mItems;
    int mGame = 0;                    // from 0
    engine::Nanoseconds mStartTime = 0;
    int mLimit = 0;
    int mRemainTurns = 0;  // when the goals were reached
    int mContinueRegenCount = 0;
    bool mIsOver = false;      // the next frame goes on
    bool mHasThought = false;  // only the clock gives a player time to do so
    engine::RoutineHandle mCheckRoutine, mCountdownRoutine, mThinkRoutine;  // on the scroller
};

}  // namespace game
