#include "game/stage/GoalElement.h"

<<<<<<< HEAD
#include <algorithm>

#include "game/board/GameState.h"
#include "game/board/LevelGoals.h"
=======
#include "game/board/GameState.h"
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)

namespace game {

bool GoalElement::IsGoalCollect(int collect) const {
    const auto* goal = dynamic_cast<const CollectBlockGoal*>(CurrentGoal);
    return goal && goal->collect == collect;
}

void GoalElement::Fill(Goal* goal) {
    CurrentGoal = goal;
<<<<<<< HEAD
    if (const auto* collect = dynamic_cast<const CollectBlockGoal*>(goal))
        collectAmount = collect->totalCount;
}

void GoalElement::UpdateGoal(const GameState& state) {
    if (auto* all = dynamic_cast<DestroyAllProliferationGoal*>(CurrentGoal)) {
        currentAmount = collectAmount;
        if (all->destroyedAllBlocks && !all->completed) all->completed = IsCompleted = true;
        return;
    }
    const auto* goal = dynamic_cast<const CollectBlockGoal*>(CurrentGoal);
    if (!goal || collectAmount == currentAmount) return;
    const int collected = state.GetTotalCollectBlockAmount(goal->collect, goal->isBase);
    if (collected == 0) return;
    currentAmount = std::min(collected, collectAmount);
    IsCompleted |= collected >= collectAmount;
=======
    if (const auto* collecting = dynamic_cast<const CollectBlockGoal*>(goal))
        collectAmount = collecting->totalCount;
}

void GoalElement::UpdateGoal(const GameState& state) {
    auto* goal = dynamic_cast<CollectBlockGoal*>(CurrentGoal);
    if (!goal || collectAmount == currentAmount) return;

    if (auto* proliferation = dynamic_cast<DestroyAllProliferationGoal*>(goal)) {
        currentAmount = collectAmount;
        if (!proliferation->destroyedAllBlocks || proliferation->completed) return;
        proliferation->completed = true;
        IsCompleted = true;
        return;
    }
    const int amount = state.GetTotalCollectBlockAmount(goal->collect, goal->isBase);
    if (amount == 0 || amount == currentAmount) return;
    currentAmount = amount;
    if (amount < collectAmount) return;
    currentAmount = collectAmount;
    IsCompleted = true;
>>>>>>> b0ab4f5 (The turn of a board: swaps, matches, explosions, falls, hints, reshuffles and phases)
}

}  // namespace game
