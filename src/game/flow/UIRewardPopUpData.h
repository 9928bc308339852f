#pragma once

#include <string>
#include <vector>

#include "engine/core/Function.h"
#include "game/flow/WindowHost.h"
#include "game/net/records/RewardItem.h"

namespace game {

// What the player has just got: "UIRewardSinglePopUp" shows one thing, "UIRewardTallPopUp" several.
struct UIRewardPopUpData : IUIInfoData {
    std::vector<RewardItem> mRewards;
    mutable engine::Callback mCloseCallback;  // moved out by the window that shows it
    bool mIsPackage = false;                  // it comes by mail
    bool misTheme = false;
    bool mReciveAllItem = false;
    bool mIsBought = false;
    int mStringKey = 0;    // one more text
    std::string mMailbox;  // and one about the mailbox
};

// In the window that fits. Calls back at once where there is none.
void ShowRewards(std::vector<RewardItem> rewards, engine::Callback onClose);

}  // namespace game
