#pragma once

#include "game/net/AuthUserInfo.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

// The start picture and the way into the game.
class UIWindowLogin final : public UIBaseWindow {
  public:
    DESCRIBE(UIWindowLogin, UIBaseWindow)
    DESCRIBE_METHODS(OnPlay)

    void SetInfo(Info data) override;
    void OnPlay();  // signs him in on the way

  private:
    void GoOn(AuthErrorCode code);

    bool mIsLeaving = false;
};

}  // namespace game
