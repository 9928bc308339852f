#pragma once

#include "game/windows/UIBasePopup.h"

namespace game {

// The town alone: while this window is open all other controls have left. Its only button, which brings them
// back, comes when they are gone.
class UIWindowLobbyUIOff final : public UIBasePopup {
  public:
    engine::Ref<engine::SceneObject> mObjShow;        // the button
    engine::Ref<engine::SceneObject> mObjBackground;  // keeps touches from the others while they leave
    DESCRIBE(UIWindowLobbyUIOff, UIBasePopup, mObjShow, mObjBackground)
    DESCRIBE_METHODS(OnShow)

    static bool IsOnTop();

    void SetInfo(Info data) override;
    void OnShow();
    void ClosePopup() override { OnShow(); }

  private:
    engine::Routine WaitUntilHidden();
};

}  // namespace game
