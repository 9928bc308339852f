#pragma once

#include "game/windows/UIBasePopup.h"

namespace game {

// The goals are reached: the moves that are left become special blocks when this has closed.
class UIStageAwardPopup final : public UIBasePopup {
  public:
    DESCRIBE(UIStageAwardPopup, UIBasePopup)

    void SetInfo(Info data) override;
    bool OnKeyEscapeExcute() override { return true; }
};

}  // namespace game
