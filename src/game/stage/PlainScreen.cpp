#include "game/stage/PlainScreen.h"

#include "game/board/level/LevelGoals.h"

namespace game {

void PlainScreen::InitLevel(const StageTableBase&, const StageMapTable&,
                            std::span<CollectBlockGoal* const> goals) {
    mGoals.clear();
    for (CollectBlockGoal* goal : goals) mGoals.emplace_back().Fill(goal);
}

void PlainScreen::UpdateGoals(const GameState& state) {
    for (GoalElement& goal : mGoals) goal.UpdateGoal(state);
}

IGoalElement* PlainScreen::GetGoalElement(int collect) {
    for (GoalElement& goal : mGoals) {
        if (goal.IsGoalCollect(collect)) return &goal;
    }
    return nullptr;
}

}  // namespace game
