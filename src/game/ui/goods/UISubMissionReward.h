#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/ui/goods/UIStandardItem.h"

namespace game {

// A card with an item and how many of it; it can be ticked off.
class UISubMissionReward final : public engine::Component {
  public:
    engine::OptionalRef<engine::SceneObject> mCheck, mStarIcon;  // shown when it is complete
    engine::Ref<engine::Label> mRewardCnt;
    engine::OptionalRef<engine::SpriteWidget> mBalloon;
    engine::Ref<engine::SceneObject> mItemParent;
    engine::Color mCompleteBallloon{1, 0.8f, 0, 1};
    DESCRIBE(UISubMissionReward, engine::Component, mCheck, mStarIcon, mRewardCnt, mBalloon, mItemParent,
             mCompleteBallloon)

    void SetInfo(int itemid, int count, bool complete);

  private:
    engine::Ref<UIStandardItem> mStandardItem;
};

}  // namespace game
