#pragma once

#include "engine/widgets/SpriteWidget.h"
#include "game/ui/account/UIAccountPopup.h"

namespace game {

// Asks whether to sign in with another service from now on. The player's saved game stays the same.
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
