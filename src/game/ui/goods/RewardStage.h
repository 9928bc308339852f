#pragma once

#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"
#include "game/windows/Show.h"

namespace game {

// Whether a reward can be taken: not yet, now, or already taken. Windows have an object for each case.
ENUM(RewardStage, NONE, RECIVE, COMPLETE)

constexpr RewardStage RewardStageOf(bool isReached, bool isTaken) {
    if (isTaken) return RewardStage::COMPLETE;
    return isReached ? RewardStage::RECIVE : RewardStage::NONE;
}

inline void ShowRewardStage(const std::vector<engine::Ref<engine::SceneObject>>& objects, RewardStage stage) {
    ShowOnly(objects, static_cast<int>(stage));
}

}  // namespace game
