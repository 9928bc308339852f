#pragma once

#include "engine/widgets/SpriteWidget.h"
#include "game/ui/account/UIAccountPopup.h"

namespace game {

// Says by which service he is signed in, and leads to the others.
class UIAccountLoadSavePopup final : public UIAccountPopup {
  public:
    engine::Ref<engine::SpriteWidget> mPlatformIcon;
    DESCRIBE(UIAccountLoadSavePopup, UIBasePopup, mPlatformIcon)
    DESCRIBE_METHODS(OnChangeAccountClick)

    void OnChangeAccountClick();

  private:
    void ShowQuestion() override;
};

}  // namespace game
