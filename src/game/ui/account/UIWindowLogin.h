#pragma once

#include "game/windows/UIBaseWindow.h"

namespace game {

// The start picture and the way into the game.
class UIWindowLogin final : public UIBaseWindow {
  public:
    DESCRIBE(UIWindowLogin, UIBaseWindow)
    DESCRIBE_METHODS(OnPlay)

    void SetInfo(Info data) override;
    void OnPlay();

  private:
    bool mIsLeaving = false;
};

}  // namespace game
