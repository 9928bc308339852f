#include "game/ui/events/UIEventFortuneRewardPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventFortuneRewardPopup> kClass;

}  // namespace

void UIEventFortuneRewardPopup::Show(const RewardItem& reward) {
    mItem->SetInfo(reward.itemId, reward.quantity);
    UIEvent::Invoke<EventGoodsChange>();
}

}  // namespace game
