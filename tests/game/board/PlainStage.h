#pragma once

#include "engine/core/Component.h"
#include "engine/core/Runtime.h"
#include "game/board/IPuzzleStage.h"
#include "game/board/play/GameState.h"
#include "game/tables/StageTables.h"
#include "simulator/PuzzleSimulateScreen.h"

namespace game {

class PuzzleBoard;

// The least that plays the boards of a stage to their end, without a window around them: moves, goals,
// phases, reshuffles, a win or a loss.
class PlainStage final : public engine::Component, public IPuzzleStage, private engine::FrameSystem {
  public:
    DESCRIBE(PlainStage, engine::Component)

    enum class State { Idle, Started, Paused, ChangesPhase, Won, Lost };

    // False when a board can't be made; there is no stage then. `screen`, if there is one, must outlive the
    // stage.
    bool Start(const StageTableBase& stage, const StageMapTable& map, IPuzzleScreen* screen = nullptr);
    bool Start(std::vector<int> levels, int moves);  // one level for each phase
    State GetState() const { return mState; }
    bool IsOver() const { return mState == State::Won || mState == State::Lost; }
    PuzzleBoard* CurrentBoard() const;
    PuzzleSimulateScreen& Screen() { return mScreen; }
    // Moves that are left at a win go off as fireworks. A touch skips them.
    bool AwardSpecialBlocks = false;

    bool IsEndGame() const override { return IsOver(); }
    bool IsGoalsComplete() const override;
    void LoseGame(float delay) override;
    void CheckEndGame() override;
    void StopCheckEndGame() override { mEndCheck.Stop(); }
    void SetLimit(int limit) override;
    void UpdateScore(int score) override;
    void StartRegenLevel() override;
    void SuggestedMatch() override { mRegenCount = 0; }
    int UpdateBonusScore(int turnCount) override;
    void ShowCompliment() override {}
    void UpdateCompliment(int consecutiveCount) override { mScore.consecutiveMaxCombo = consecutiveCount; }
    void OpenResultPopup(short result, engine::Callback callback) override;

    int CurrentLimit() const override { return mLimit; }
    int ContinueRegenCount() const override { return mRegenCount; }
    GameState* CurrentScore() const override { return &mScore; }
    const StageTableBase* CurrentStage() const override { return &mStage; }
    const StageMapTable* CurrentMap() const override { return &mMap; }
    PuzzleBoardScroller* CurrentScroller() const override { return mScroller; }
    IPuzzleScreen* CurrentScreen() const override { return mShown; }

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void RunStep(engine::FrameStep step) override;  // hands the player's input to the board
    engine::Routine CheckEndRoutine();
    engine::Routine RegenRoutine();
    void StartNextPhase();
    void Win();
    void End(State result);

    State mState = State::Idle;
    StageTableBase mStage;
    StageMapTable mMap;
    mutable GameState mScore;
    PuzzleSimulateScreen mScreen;
    IPuzzleScreen* mShown = &mScreen;
    PuzzleBoardScroller* mScroller = nullptr;  // on a child object
    int mLimit = 0;
    int mRegenCount = 0;
    engine::RoutineHandle mEndCheck;
};

}  // namespace game
