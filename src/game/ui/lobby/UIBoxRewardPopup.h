#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/goods/UIStandardItem.h"
#include "game/windows/UIWindowCache.h"

namespace game {

// What a box of the lobby held. The goods count up once its lid is off.
class UIBoxRewardPopup final : public UIWindowCache {
  public:
    engine::Ref<engine::Animator> mBoxAni;
    engine::Ref<engine::Label> mCount, mTitle;
    engine::Ref<engine::SceneObject> mItemParent;
    DESCRIBE(UIBoxRewardPopup, UIWindowCache, mBoxAni, mCount, mTitle, mItemParent)

    static void Open(bool isStarBox, int itemIndex, int itemCount);
    void SetItemInfo(bool isStarBox, int itemIndex, int itemCount);

  private:
    engine::Ref<UIStandardItem> mStandardItem;  // made when it is first needed
};

}  // namespace game
