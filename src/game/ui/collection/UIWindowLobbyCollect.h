#pragma once

#include "game/windows/UIBaseWindow.h"

namespace game {

// The town behind the lobby.
class UIWindowLobbyCollect final : public UIBaseWindow {
  public:
    DESCRIBE(UIWindowLobbyCollect, UIBaseWindow)

    void SetInitCallback(engine::Callback callback);  // runs as soon as all of it can be seen

  private:
    engine::Routine CallWhenSeen(engine::Callback callback);
};

}  // namespace game
