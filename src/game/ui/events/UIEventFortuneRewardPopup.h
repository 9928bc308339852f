#pragma once

#include "game/net/records/RewardItem.h"
#include "game/ui/goods/UIItemCount.h"
#include "game/windows/UIPopupOf.h"

namespace game {

// What a fortune cookie held, and what its slip says.
class UIEventFortuneRewardPopup final : public UIPopupOf<RewardItem> {
  public:
    engine::Ref<UIItemCount> mItem;
    DESCRIBE(UIEventFortuneRewardPopup, UIBasePopup, mItem)

    void Show(const RewardItem& reward) override;
};

}  // namespace game
