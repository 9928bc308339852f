#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "game/tables/EventTables.h"
#include "game/ui/goods/UIStandardItem.h"

namespace game {

// What a draw for waffles may bring. Its button calls the window with the draw's key.
class UIEventWaffle_BlockReward final : public engine::Component {
  public:
    engine::Ref<engine::Label> mCount;       // its price
    engine::Ref<engine::Label> mRewardCont;  // the least and the most
    engine::Ref<engine::SceneObject> mRewardParent;
    engine::Ref<engine::Button> mButton;
    DESCRIBE(UIEventWaffle_BlockReward, engine::Component, mCount, mRewardCont, mRewardParent, mButton)

    void SetInfo(const EventWaffleGachaTable& table, std::int64_t waffles);

  private:
    engine::Ref<UIStandardItem> mStandardItem;
};

}  // namespace game
