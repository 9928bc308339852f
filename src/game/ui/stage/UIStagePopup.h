#pragma once

#include "game/windows/UIBasePopup.h"

namespace game {

// A popup under which game time stands still.
class UIStagePopup : public UIBasePopup {
  public:
    DESCRIBE(UIStagePopup, UIBasePopup)

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // Leaves the stage at once, or when the player doesn't mind what a running event loses by that.
    static void LeaveStage(engine::Function<void(bool wasAsked)> leave);
};

}  // namespace game
