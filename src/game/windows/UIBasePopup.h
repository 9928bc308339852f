#pragma once

#include "game/windows/UIBaseWindow.h"

namespace game {

// A window that the back key closes.
class UIBasePopup : public UIBaseWindow {
  public:
    DESCRIBE(UIBasePopup, UIBaseWindow)
    DESCRIBE_METHODS(ClosePopup)

    bool OnKeyEscapeExcute() override {
        ClosePopup();
        return true;
    }
    bool IsKeyEscapeExcute() const override { return true; }

    virtual void OpenPopup(engine::Callback onClose) { SetCloseCallBack(std::move(onClose)); }
    virtual void ClosePopup() { Close(); }
};

}  // namespace game
