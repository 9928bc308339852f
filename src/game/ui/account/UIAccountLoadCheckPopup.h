#pragma once

#include "game/ui/account/UITypedConfirmation.h"

namespace game {

// Is he sure that another account's state shall take the place of his?
class UIAccountLoadCheckPopup final : public UITypedConfirmation {
  public:
    DESCRIBE(UIAccountLoadCheckPopup, UITypedConfirmation)

    static void Open(engine::Callback changeCallBack);
    void OnClickConfirm() override;

  private:
    void OnCreated() override;
    void UpdateInput() override;
    bool IsWord(const std::string& typed) const override;

    engine::Callback mChangeCallBack;
    std::string mAccepted;  // what he has typed so far
};

}  // namespace game
