#include "game/ui/events/UIScrollItemReward_EventWakeBattery.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemReward_EventWakeBattery> kClass;

}  // namespace

void UIScrollItemReward_EventWakeBattery::SetInfo(int stageId, RewardStage stage) {
    ShowRewardStage(mStates, stage);
    mButton->argument = stageId;
}

}  // namespace game
