#pragma once

#include <vector>

#include "engine/motion/Animator.h"
#include "engine/widgets/Label.h"

namespace game {

// The moves or seconds that are left. Warns when there are few, unless the stage is already won.
class UILimitElement final : public engine::Component {
  public:
    engine::Ref<engine::Label> mLimitText;
    engine::Ref<engine::Animator> mWarning;                  // "action": 1 while it warns
    std::vector<engine::Ref<engine::SceneObject>> mCaption;  // one for each kind of limit
    DESCRIBE(UILimitElement, engine::Component, mLimitText, mWarning, mCaption)

    void SetLimit(int amount);

  protected:
    void OnCreated() override;
    void OnEnabled() override { mIsWarning = false; }

  private:
    bool mIsWarning = false;
};

}  // namespace game
