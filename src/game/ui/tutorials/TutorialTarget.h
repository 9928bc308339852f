#pragma once

#include <string>

#include "engine/widgets/Label.h"
#include "game/ui/tutorials/TutorialPointer.h"

namespace game {

// Points at a place that the player is to touch, while this component's object is active.
class TutorialTarget final : public engine::Component {
  public:
    engine::Ref<TutorialPointer> mPointer;
    engine::Ref<engine::Widget> mSpot;
    engine::Ref<engine::Label> mLabel;
    int mText = 0;
    std::string mAim;  // a widget of an open window, by its path; none: the spot stays where it is
    DESCRIBE(TutorialTarget, engine::Component, mPointer, mSpot, mLabel, mText, mAim)

  protected:
    void OnEnabled() override;
    void OnUpdate() override;

  private:
    engine::Ref<engine::Widget> mAimed;
};

}  // namespace game
