#pragma once

#include "game/flow/UIEvent.h"
#include "game/windows/UIBaseWindow.h"

namespace game {

// A window in which the player changed something: closing it is a moment to write that.
class UIWindowCache : public UIBaseWindow {
  public:
    DESCRIBE(UIWindowCache, UIBaseWindow)

    void Close() override {
        UIEvent::Invoke<UIWriteCacingEvent>();
        UIBaseWindow::Close();
    }
};

}  // namespace game
