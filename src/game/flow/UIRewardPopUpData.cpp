#include "game/flow/UIRewardPopUpData.h"

#include <memory>
#include <utility>

namespace game {

void ShowRewards(std::vector<RewardItem> rewards, engine::Callback onClose) {
    const char* window = rewards.size() == 1 ? "UIRewardSinglePopUp" : "UIRewardTallPopUp";
    auto data = std::make_shared<UIRewardPopUpData>();
    data->mRewards = std::move(rewards);
    data->mCloseCallback = std::move(onClose);
    if (!WindowHost::Get().OpenModalWindow(window, data) && data->mCloseCallback) data->mCloseCallback();
}

}  // namespace game
