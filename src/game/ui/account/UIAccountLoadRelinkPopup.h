#pragma once

#include "engine/widgets/SpriteWidget.h"
#include "game/ui/account/UIAccountPopup.h"

namespace game {

// Shall another service vouch for him from now on? His town stays the same.
class UIAccountLoadRelinkPopup final : public UIAccountPopup {
  public:
    engine::Ref<engine::SpriteWidget> mCurrentIcon, mChangeIcon;
    DESCRIBE(UIAccountLoadRelinkPopup, UIBasePopup, mCurrentIcon, mChangeIcon)
    DESCRIBE_METHODS(OnChangeClick)

    void OnChangeClick();

  private:
    void ShowQuestion() override;
};

}  // namespace game
