#pragma once

#include "engine/motion/Animator.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/EventTables.h"
#include "game/ui/goods/RewardStage.h"

namespace game {

// A treasure box. Its button calls the window with the box's key.
class UIScrollItem_EventTreasure final : public engine::Component {
  public:
    engine::Ref<engine::SpriteWidget> mBlock;  // the fruit that fills the box
    engine::Ref<engine::ProgressBar> mProgress;
    engine::Ref<engine::Label> mCountLabel;
    engine::Ref<engine::Button> mOpenButton;
    engine::Ref<engine::Animator> mAni;
    DESCRIBE(UIScrollItem_EventTreasure, engine::Component, mBlock, mProgress, mCountLabel, mOpenButton, mAni)

    void SetInfo(const EventTreasureTable& table, std::int64_t count, RewardStage stage);
    void PlayOpening() { mAni->Play("Opened"); }
};

}  // namespace game
