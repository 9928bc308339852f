#pragma once

#include "game/flow/UIEvent.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// A window in which the player changed something: closing it is a moment to write that.
class UIWindowCache : public UIBasePopup {
  public:
    DESCRIBE(UIWindowCache, UIBasePopup)

    void Close() override {
        UIEvent::Invoke<UIWriteCacingEvent>();
        UIBasePopup::Close();
    }
};

}  // namespace game
