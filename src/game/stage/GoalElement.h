#pragma once

<<<<<<< HEAD
=======
#include "game/board/LevelGoals.h"
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)
#include "game/stage/IPuzzleScreen.h"

namespace game {

<<<<<<< HEAD
// A goal that is counted but not shown.
=======
// A goal slot that nobody sees.
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)
class GoalElement : public IGoalElement {
  public:
    bool IsCompleted = false;
    Goal* CurrentGoal = nullptr;

<<<<<<< HEAD
    void SetCompletedTick(bool completed) { IsCompleted = completed; }

=======
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)
    bool IsGoalCollect(int collect) const override;
    void Fill(Goal* goal) override;
    void UpdateGoal(const GameState& state) override;
    void SetCollectAmount(int collectCount) override { collectAmount = collectCount; }
    engine::Vector3 GetGoalPosition() const override { return {}; }
<<<<<<< HEAD

    int CollectAmount() const { return collectAmount; }
    int CurrentAmount() const { return currentAmount; }

  private:
    int collectAmount = 0;  // the target
    int currentAmount = 0;  // never above it once the goal is reached
=======
    void SetCompletedTick(bool completed) { IsCompleted = completed; }

    int RemainingAmount() const { return collectAmount - currentAmount; }

  private:
    int collectAmount = 0;  // the target
    int currentAmount = 0;
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)
};

}  // namespace game
