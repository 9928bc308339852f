#include "game/ui/events/UIEventRewardPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventRewardPopup> kClass;

}  // namespace

void UIEventRewardPopup::SetInfo(Info data) {
    UIBasePopup::SetInfo(data);
    if (const auto* reward = As<UIEventRewardData>(data)) {
        SetItemInfo(reward->mItemIndex, reward->mItemCount, reward->mCloseDelay, reward->mToastPopup);
    }
}

void UIEventRewardPopup::SetItemInfo(int itemIndex, int itemCount, float closeDelay, std::string toastPopup) {
    UIEvent::Invoke<EventGoodsChange>();
    mItem->SetInfo(itemIndex, itemCount);
    mToastPopup = std::move(toastPopup);
    CancelInvoke<&UIEventRewardPopup::OnClose>();
    if (closeDelay > 0) Invoke<&UIEventRewardPopup::OnClose>(closeDelay);
}

void UIEventRewardPopup::OnClose() {
    if (IsClose()) return;
    CancelInvoke<&UIEventRewardPopup::OnClose>();
    if (!mToastPopup.empty()) UIWindowToast::Open(mToastPopup);
    Close();
}

}  // namespace game
