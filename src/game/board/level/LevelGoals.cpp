#include "game/board/level/LevelGoals.h"

#include "engine/core/Format.h"
#include "game/board/play/GameState.h"

namespace game {

bool ReachScoreGoal::IsComplete(const GameState& state) const {
    return state.score >= score;
}

std::string ReachScoreGoal::ToText() const {
    return engine::Format("Reach {0} points", score);
}

bool CollectBlockGoal::IsComplete(const GameState& state) const {
    const int collected = state.GetCollectBlockAmount(collect, isBase);
    return collected >= 1 && collected >= amount;
}

std::string CollectBlockGoal::ToText() const {
    return engine::Format("Collect {0} {1}", amount, collect);
}

bool DestroyAllProliferationGoal::IsComplete(const GameState& state) const {
    const int collected = state.GetCollectBlockAmount(collect, isBase);
    return collected >= 1 ? collected >= amount : completed;
}

std::string DestroyAllProliferationGoal::ToText() const {
    return engine::Format("DestroyAllProliferationGoal {0}", collect);
}

}  // namespace game
