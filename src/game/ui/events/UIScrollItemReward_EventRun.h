#pragma once

#include <vector>

#include "engine/widgets/Button.h"
#include "game/tables/EventTables.h"
#include "game/ui/goods/RewardStage.h"
#include "game/ui/goods/UIItemCount.h"

namespace game {

// A prize on the pony's way. Its button calls the window with the prize's key.
class UIScrollItemReward_EventRun final : public engine::Component {
  public:
    engine::Ref<engine::Label> mStage;
    engine::Ref<UIItemCount> mItem;
    std::vector<engine::Ref<engine::SceneObject>> mStates;  // ahead, reached, received
    engine::Ref<engine::Button> mButton;
    DESCRIBE(UIScrollItemReward_EventRun, engine::Component, mStage, mItem, mStates, mButton)

    void SetInfo(const EventRunTable& table, int startNumber, RewardStage stage);
};

}  // namespace game
