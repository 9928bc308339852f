#pragma once

#include <string>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "game/ui/goods/RewardStage.h"

namespace game {

// A way to get more bottles for the magic pot.
class UIMagicpotSupply final : public engine::Component {
  public:
    engine::Ref<engine::Label> mDescLabel;
    engine::Ref<engine::Label> mNoteLabel;  // which step it is, or how many are left
    engine::Ref<engine::Label> mReagentCountLabel;
    engine::Ref<engine::Button> mButton;
    engine::Ref<engine::SceneObject> mDone;  // replaces the button once all of today's were taken
    DESCRIBE(UIMagicpotSupply, engine::Component, mDescLabel, mNoteLabel, mReagentCountLabel, mButton, mDone)

    void SetInfo(std::string description, std::string note, RewardStage stage);
};

}  // namespace game
