#pragma once

#include "engine/core/Component.h"
#include "engine/core/Ref.h"
#include "engine/widgets/Label.h"

namespace game {

// Makes the widget on its object as wide as a text on it needs, so that what stands beside it moves along.
class UIFitText final : public engine::Component {
  public:
    engine::Ref<engine::Label> mText;
    float mMargin = 40;                           // on both sides together
    engine::Vector2 mRange{0, 1000};              // narrowest and widest; the text shrinks beyond that
    engine::OptionalRef<engine::Widget> mButton;  // at the right end, while it is there
    DESCRIBE(UIFitText, engine::Component, mText, mMargin, mRange, mButton)

  protected:
    void OnEnabled() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

  private:
    void Fit();
};

}  // namespace game
