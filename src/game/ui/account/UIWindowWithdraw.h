#pragma once

#include "game/ui/account/UITypedConfirmation.h"

namespace game {

// Leaving for good. So far nobody can: our support does it.
class UIWindowWithdraw final : public UITypedConfirmation {
  public:
    DESCRIBE(UIWindowWithdraw, UITypedConfirmation)
    void OnClickConfirm() override {}
};

}  // namespace game
