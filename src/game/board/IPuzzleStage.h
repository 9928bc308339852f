#pragma once

#include "engine/core/Function.h"

namespace game {

class GameState;
class IPuzzleScreen;
class PuzzleBoardScroller;
struct StageMapTable;
struct StageTableBase;

// All that a board and its blocks ask of the running stage.
class IPuzzleStage {
  public:
    virtual ~IPuzzleStage() = default;

    virtual bool IsEndGame() const = 0;
    virtual bool IsGoalsComplete() const = 0;  // those of the current phase
    virtual void LoseGame(float delay) = 0;    // without an offer to go on
    virtual void CheckEndGame() = 0;           // called when a turn has come to rest
    virtual void StopCheckEndGame() = 0;
    virtual void SetLimit(int limit) = 0;
    virtual void UpdateScore(int score) = 0;  // adds it
    virtual void StartRegenLevel() = 0;       // called when no move is possible
    virtual void SuggestedMatch() = 0;        // called after a hint or a move: moves are possible
    virtual int UpdateBonusScore(int turnCount) = 0;
    virtual void ShowCompliment() = 0;
    virtual void UpdateCompliment(int consecutiveCount) = 0;
    virtual void OpenResultPopup(short result, engine::Callback callback) = 0;  // 1: cleared, 0: failed

    virtual int CurrentLimit() const = 0;        // moves or seconds left
    virtual int ContinueRegenCount() const = 0;  // reshuffles since the last hint or move
    virtual GameState* CurrentScore() const = 0;
    virtual const StageTableBase* CurrentStage() const = 0;
    virtual const StageMapTable* CurrentMap() const = 0;
    virtual PuzzleBoardScroller* CurrentScroller() const = 0;
    virtual IPuzzleScreen* CurrentScreen() const = 0;  // or none
};

}  // namespace game
