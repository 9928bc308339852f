#pragma once

#include "game/windows/UIBasePopup.h"

namespace game {

// Shown when the goals are reached with moves left. Once it has closed, these become special blocks.
class UIStageAwardPopup final : public UIBasePopup {
  public:
    DESCRIBE(UIStageAwardPopup, UIBasePopup)

    void SetInfo(Info data) override;
    bool OnKeyEscapeExcute() override { return true; }
};

}  // namespace game
