#pragma once

#include <vector>

#include "engine/widgets/Button.h"
#include "game/ui/goods/RewardStage.h"

namespace game {

// A battery of the alarm clock. Its button calls the window with the stage that charged it, or 0.
class UIScrollItemReward_EventWakeBattery final : public engine::Component {
  public:
    std::vector<engine::Ref<engine::SceneObject>> mStates;  // locked, ready, used
    engine::Ref<engine::Button> mButton;
    DESCRIBE(UIScrollItemReward_EventWakeBattery, engine::Component, mStates, mButton)

    void SetInfo(int stageId, RewardStage stage);
};

}  // namespace game
