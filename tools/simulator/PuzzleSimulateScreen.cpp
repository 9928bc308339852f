#include "simulator/PuzzleSimulateScreen.h"

#include "game/board/level/LevelGoals.h"

namespace game {

void PuzzleSimulateScreen::InitLevel(const StageTableBase&, const StageMapTable&,
                                     std::span<CollectBlockGoal* const> goals) {
    mGoals.clear();
    for (CollectBlockGoal* goal : goals) mGoals.emplace_back().Fill(goal);
}

void PuzzleSimulateScreen::UpdateGoals(const GameState& state) {
    for (GoalElement& goal : mGoals) goal.UpdateGoal(state);
}

IGoalElement* PuzzleSimulateScreen::GetGoalElement(int collect) {
    for (GoalElement& goal : mGoals) {
        if (goal.IsGoalCollect(collect)) return &goal;
    }
    return nullptr;
}

}  // namespace game
