#include "game/ui/events/UIScrollItemReward_EventRun.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemReward_EventRun> kClass;

}  // namespace

void UIScrollItemReward_EventRun::SetInfo(const EventRunTable& table, int startNumber, RewardStage stage) {
    mStage->text = std::to_string(startNumber + table.stage);
    mItem->SetInfo(table.rewardId, table.rewardCount);
    ShowRewardStage(mStates, stage);
    mButton->argument = table.index;
}

}  // namespace game
