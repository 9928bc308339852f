#include "game/ui/events/UIEventBingoPopup_Reward.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventBingoPopup_Reward> kClass;

}  // namespace

void UIEventBingoPopup_Reward::SetRewardState(RewardStage stage) {
    ShowRewardStage(mStateButtons, stage);
    mStateAni->SetBool("Disable", stage != RewardStage::RECIVE);
}

}  // namespace game
