#pragma once

#include <vector>

#include "engine/core/Function.h"
#include "game/flow/WindowHost.h"
#include "game/net/records/RewardItem.h"

namespace game {

// What the player has just got: "UIRewardSinglePopUp" shows one thing, "UIRewardTallPopUp" several. Both say
// so where it lies in the letter box.
struct UIRewardPopUpData : IUIInfoData {
    std::vector<RewardItem> mRewards;
    mutable engine::Callback mCloseCallback;  // moved out by the window that shows it
    bool misTheme = false;
    bool mIsBought = false;
    int mStringKey = 0;  // one more text
};

// In the window that fits. Calls back at once where there is none.
void ShowRewards(std::vector<RewardItem> rewards, engine::Callback onClose);

}  // namespace game
