#pragma once

#include <vector>

#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/EventTables.h"
#include "game/ui/goods/RewardStage.h"
#include "game/ui/goods/UIItemCount.h"

namespace game {

// A quest of the night: what to pick, how much of it, and what that brings. Its button calls the window with
// the quest's place.
class UIEventNightShift_BlockReward final : public engine::Component {
  public:
    engine::Ref<engine::SpriteWidget> mBlockSprite;
    engine::Ref<engine::ProgressBar> mProgress;
    engine::Ref<engine::Label> mCount;
    engine::Ref<UIItemCount> mReward;
    std::vector<engine::Ref<engine::SceneObject>> mStateButton;
    engine::Ref<engine::Button> mButton;
    DESCRIBE(UIEventNightShift_BlockReward, engine::Component, mBlockSprite, mProgress, mCount, mReward,
             mStateButton, mButton)

    void SetInfo(const EventNightShiftQuestTable& quests, int place, std::int64_t progress,
                 RewardStage stage);
};

}  // namespace game
