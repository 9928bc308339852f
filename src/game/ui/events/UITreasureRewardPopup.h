#pragma once

#include "game/net/records/RewardItem.h"
#include "game/ui/goods/UIItemCount.h"
#include "game/windows/UIWindowCache.h"

namespace game {

// What a treasure box held.
class UITreasureRewardPopup final : public UIWindowCache {
  public:
    engine::Ref<UIItemCount> mItem;
    DESCRIBE(UITreasureRewardPopup, UIWindowCache, mItem)
    DESCRIBE_METHODS(OnConfirm)

    static void Open(const RewardItem& reward);
    void SetItemInfo(int itemIndex, int itemCount);
    void OnConfirm() { Close(); }
};

}  // namespace game
