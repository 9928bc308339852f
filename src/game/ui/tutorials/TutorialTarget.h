#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/tutorials/TutorialPointer.h"

namespace game {

// A place that the player is to touch, pointed at for as long as this is switched on.
class TutorialTarget final : public engine::Component {
  public:
    engine::Ref<TutorialPointer> mPointer;
    engine::Ref<engine::Widget> mSpot;
    engine::Ref<engine::Label> mLabel;
    int mText = 0;
    DESCRIBE(TutorialTarget, engine::Component, mPointer, mSpot, mLabel, mText)

  protected:
    void OnEnabled() override;
    void OnUpdate() override;
};

}  // namespace game
