#include "game/ui/events/UITreasureRewardPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UITreasureRewardPopup> kClass;

}  // namespace

void UITreasureRewardPopup::Open(const RewardItem& reward) {
    auto* popup = UIManager::Instance().OpenModalWindow<UITreasureRewardPopup>();
    if (popup) popup->SetItemInfo(reward.itemId, static_cast<int>(reward.quantity));
}

// The bar of goods counts up once the player has seen the prize.
void UITreasureRewardPopup::SetItemInfo(int itemIndex, int itemCount) {
    constexpr float kUntilGoodsCount = 1;
    mItem->SetInfo(itemIndex, itemCount);
    UIUtils::DelayUnScaledTime(kUntilGoodsCount, [] { UIEvent::Invoke<EventGoodsChange>(); });
}

}  // namespace game
