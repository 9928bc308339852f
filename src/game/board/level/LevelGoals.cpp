#include "game/board/level/LevelGoals.h"

#include "engine/core/Format.h"

namespace game {

bool ReachScoreGoal::IsComplete(const GoalProgress& progress) const {
    return progress.GetScore() >= score;
}

std::string ReachScoreGoal::ToText() const {
    return engine::Format("Reach {0} points", score);
}

bool CollectBlockGoal::IsComplete(const GoalProgress& progress) const {
    const int collected = progress.GetCollectBlockAmount(collect, isBase);
    return collected >= 1 && collected >= amount;
}

std::string CollectBlockGoal::ToText() const {
    return engine::Format("Collect {0} {1}", amount, collect);
}

bool DestroyAllProliferationGoal::IsComplete(const GoalProgress& progress) const {
    const int collected = progress.GetCollectBlockAmount(collect, isBase);
    return collected >= 1 ? collected >= amount : completed;
}

std::string DestroyAllProliferationGoal::ToText() const {
    return engine::Format("DestroyAllProliferationGoal {0}", collect);
}

}  // namespace game
