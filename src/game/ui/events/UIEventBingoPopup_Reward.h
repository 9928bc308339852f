#pragma once

#include <vector>

#include "engine/motion/Animator.h"
#include "game/ui/goods/RewardStage.h"
#include "game/ui/goods/UIItemCount.h"

namespace game {

// A prize of the bingo card: for a line, or for all of it.
class UIEventBingoPopup_Reward final : public engine::Component {
  public:
    engine::Ref<UIItemCount> mItem;
    std::vector<engine::Ref<engine::SceneObject>> mStateButtons;
    engine::Ref<engine::Animator> mStateAni;
    DESCRIBE(UIEventBingoPopup_Reward, engine::Component, mItem, mStateButtons, mStateAni)

    void SetRewardState(RewardStage stage);
};

}  // namespace game
