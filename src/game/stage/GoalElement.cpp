#include "game/stage/GoalElement.h"

#include <algorithm>

#include "game/board/play/GameState.h"

namespace game {

bool GoalElement::IsGoalCollect(int collect) const {
    const auto* goal = dynamic_cast<const CollectBlockGoal*>(CurrentGoal.Get());
    return goal && goal->collect == collect;
}

void GoalElement::Fill(Goal* goal) {
    CurrentGoal = goal;
    if (const auto* collect = dynamic_cast<const CollectBlockGoal*>(goal))
        collectAmount = collect->totalCount;
}

void GoalElement::UpdateGoal(const GameState& state) {
    if (auto* all = dynamic_cast<DestroyAllProliferationGoal*>(CurrentGoal.Get())) {
        currentAmount = collectAmount;
        if (all->destroyedAllBlocks && !all->completed) all->completed = IsCompleted = true;
        return;
    }
    const auto* goal = dynamic_cast<const CollectBlockGoal*>(CurrentGoal.Get());
    if (!goal || collectAmount == currentAmount) return;
    const int collected = state.GetTotalCollectBlockAmount(goal->collect, goal->isBase);
    if (collected == 0) return;
    currentAmount = std::min(collected, collectAmount);
    IsCompleted |= collected >= collectAmount;
}

}  // namespace game
