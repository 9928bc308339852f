#pragma once

#include "game/ui/account/UIAccountPopup.h"

namespace game {

// By which service does he sign in? The one that vouches for him now isn't offered.
class UIAccountLoadLinkPopup final : public UIAccountPopup {
  public:
    engine::Ref<engine::SceneObject> mFacebookButton, mGooglePlayButton;
    DESCRIBE(UIAccountLoadLinkPopup, UIBasePopup, mFacebookButton, mGooglePlayButton)
    DESCRIBE_METHODS(OnButtonClick)

    void OnButtonClick(int loginType);

  private:
    void ShowQuestion() override;
};

}  // namespace game
