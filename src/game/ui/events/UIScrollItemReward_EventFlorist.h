#pragma once

#include <vector>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/EventTables.h"
#include "game/ui/goods/UIStandardItem.h"

namespace game {

// Something that the florist sells. Its button calls the window with the goods' key.
class UIScrollItemReward_EventFlorist final : public engine::Component {
  public:
    engine::Ref<engine::Label> mRewardItemExplain;
    engine::Ref<engine::SpriteWidget> mTypeBackGround;  // behind mLimitExplain
    engine::Ref<engine::Label> mLimitExplain;
    engine::Ref<engine::SceneObject> mItemParent;
    engine::Ref<engine::Button> mButton;
    engine::Ref<engine::Label> mBuyNeedCount;  // flowers
    engine::Ref<engine::SceneObject> mSoldOut;
    DESCRIBE(UIScrollItemReward_EventFlorist, engine::Component, mRewardItemExplain, mTypeBackGround,
             mLimitExplain, mItemParent, mButton, mBuyNeedCount, mSoldOut)

    void SetInfo(const EventFloristTable& table, std::int64_t flowers, int timesBought);

  private:
    engine::Ref<UIStandardItem> mStandardItem;
};

}  // namespace game
