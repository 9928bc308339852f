#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Runtime.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/play/GameState.h"
#include "game/flow/StageHost.h"
#include "game/foundation/MonoSingleton.h"
#include "game/tables/StageTables.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

class IBoosterInput;
class PuzzleBoard;
struct UIGameReultData;

enum class BoosterModeType { InputMode, InputExit, ActionMode, ActionExit };

// Runs one stage over the boards of its phases, from the goals that are shown first to the result. Its
// sources follow the stage: building and playing it here, what comes before the first move in
// PuzzleStageManager.Start.cpp, its end in PuzzleStageManager.End.cpp.
class PuzzleStageManager final : public MonoSingleton<PuzzleStageManager>,
                                 public IPuzzleStage,
                                 public StageHost,
                                 private engine::FrameSystem {
  public:
    DESCRIBE(PuzzleStageManager, MonoSingleton<PuzzleStageManager>)

    ~PuzzleStageManager() override;

    // What is to be played; set before the stage is entered.
    std::int16_t LastSelectedStage = 1;  // the row of the stage
    StageModeType LastStageType = StageModeType::Normal;
    std::vector<int> StageStartUseItemList;  // chosen before the stage, applied at its start

    int ContinueCount = 0;           // taken in this stage
    bool AwardSpecialBlocks = true;  // moves that are left at a win become special blocks

    void Initialize();
    void OnEnterScene();  // builds the stage and shows what there is to do
    void OnExitScene();
    void OnStageStart();
    void OnStageEnd();  // the stage is left, whether it was over or not

    void OnPauseButtonPressed();
    void OnKeyEscapeExcute() {  // the back key, where no window takes it
        if (!BoosterMode()) OnPauseButtonPressed();
    }
    void OnAwardSkipButtonPressed();
    void Continue();  // after the player has paid for it
    void StopGame();  // whatever goes on in it; the player wants to leave it, or another try
    void RestartGame();
    void OnNextStageStart();

    // Items and skills.
    void OnChangedBoostMode(BoosterModeType mode, IBoosterInput* castingState);
    engine::Routine SkillAddTurn(int count, engine::Callback finishCallBack);
    bool IsSkillActionAble() const;
    bool BoosterMode() const { return mBoosterState; }  // the board waits for a block to be picked
    IBoosterInput* CurrentBoosterState() const { return mBoosterState; }
    bool CurrentlyHandleInput() const { return mHandlesInput; }

    void StopCountdown() { mCountdownRoutine.Stop(); }
    void CloseOpenAward() { mOpenAwardRoutine.Stop(); }

    void LimitContinueCheck() { OpenNoMovesOrTimePopup(); }
    void OpenNoMovesOrTimePopup();  // offers to go on, as long as that can be had
    void OpenResultPopup(bool isHome, std::int16_t result);
    // What follows it: what a win brought, the way home, or another try.
    void CallBackStageEnd(bool isHome, std::shared_ptr<const UIGameReultData> resultData,
                          const engine::Callback& callback);
    void OpenReStartPopup();
    std::vector<int> GetStarScore() const;
    int ScoreAdd() const { return mScoreAdd; }  // per cent of the score, from events
    StageState CurrentStageState() const { return mStageState; }
    PuzzleBoard* CurrentPhaseBoard() const { return mBoard.Get(); }
    bool IsEmptyMoveTurn() const { return mLimit <= 0; }

    // --- For the boards
    bool IsEndGame() const override { return mStageState == StageState::Finished; }
    bool IsGoalsComplete() const override;
    void LoseGame(float delay) override;
    void CheckEndGame() override;
    void StopCheckEndGame() override { mCheckGameRoutine.Stop(); }
    void SetLimit(int limit) override;
    void UpdateScore(int score) override;
    void StartRegenLevel() override;
    void SuggestedMatch() override { mContinueRegenCount = 0; }
    int UpdateBonusScore(int turnCount) override;
    void ShowCompliment() override;
    void UpdateCompliment(int consecutiveCount) override { mScore.consecutiveMaxCombo = consecutiveCount; }
    void OpenResultPopup(short result, engine::Callback callback) override;
    int CurrentLimit() const override { return mLimit; }
    int ContinueRegenCount() const override { return mContinueRegenCount; }
    GameState* CurrentScore() const override { return &mScore; }
    const StageTableBase* CurrentStage() const override { return mStage.Get(); }
    const StageMapTable* CurrentMap() const override { return mMap.Get(); }
    PuzzleBoardScroller* CurrentScroller() const override { return mScroller.Get(); }
    IPuzzleScreen* CurrentScreen() const override;

    // --- For rooms below the stage
    StageState GetState() override { return mStageState; }
    void OnChangeStageState(StageState state) override { mStageState = state; }
    bool IsAwarding() override;
    bool HasInterruptedStage() override;

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void RunStep(engine::FrameStep step) override;  // hands the player's input to the board

    bool BuildStage();
    void LeaveUnbuilt() const;
    void LoadCrashStageDataFromCache();
    void ShowMission();
    void StartGame();
    void StartPhase();
    void UseStartBoosters();
    void SetAdViewBooster();
    void CanBoosterEventShow();
    void StageStart();
    engine::Routine StartTutorial();
    void ScoreEventCheck();
    void PlayStageMusic();
    void UpdateLimitText();
    bool IsTimed() const;
    void StartCountdown();
    engine::Routine Countdown();

    void GoOn();
    engine::Routine RegenRoutine();
    void CloseRegenNotice();
    void EndRegenLevel();

    engine::Routine CheckEndRoutine();
    void EndGame(bool isEndStage);  // there is nothing to go on with any more
    void StopPlay(bool isEndStage);
    engine::Routine NextPhaseRoutine();
    void OnNextPhase();
    engine::Routine WinRoutine();
    engine::Routine AwardRoutine();
    engine::Routine LoseRoutine(float delay);
    engine::Routine NoMovesRoutine();
    engine::Routine RestartRoutine();
    engine::Routine NextStageRoutine();
    engine::Routine WaitUntilSettled();

    StageState mStageState = StageState::Idle;
    bool mIsOver = false;  // for good: it was won, lost or left
    Row<StageTableBase> mStage;
    Row<StageMapTable> mMap;
    mutable GameState mScore;
    engine::Ref<PuzzleBoardScroller> mScroller;
    engine::Ref<PuzzleBoard> mBoard;  // of the current phase
    engine::Ref<UIBaseWindow> mScreen;
    engine::Ref<UIBaseWindow> mRegenNotice;

    int mLimit = 0;  // moves or seconds left
    int mContinueRegenCount = 0;
    int mScoreAdd = 0;
    bool mHandlesInput = true;
    IBoosterInput* mBoosterState = nullptr;  // waits for the player to pick a block

    // One of each; a new one takes the place of the running one.
    engine::RoutineHandle mCheckGameRoutine, mCountdownRoutine, mOpenAwardRoutine, mEndRoutine;
};

}  // namespace game
