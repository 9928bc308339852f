#pragma once

#include "game/windows/UIBaseWindow.h"

namespace game {

// Beside a window's animator: tells the window when its animations are over.
class UIAbleAni final : public engine::Component {
  public:
    engine::OptionalRef<UIBaseWindow> mParentBaseWindow;  // none: the nearest one upwards
    DESCRIBE(UIAbleAni, engine::Component, mParentBaseWindow)
    DESCRIBE_METHODS(PlaySound, EnableAniEnd, CloseAction)

    void PlaySound(int index);
    void EnableAniEnd();
    void CloseAction();

  protected:
    void OnCreated() override;
};

}  // namespace game
