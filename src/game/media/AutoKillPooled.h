#pragma once

#include "engine/core/Component.h"

namespace game {

// Lives for a while after each activation, then goes back to its pool; what has none is destroyed.
class AutoKillPooled final : public engine::Component {
  public:
    float time = 2;  // seconds of game time
    bool onUpdate = true;
    DESCRIBE(AutoKillPooled, engine::Component, time, onUpdate)

    void SetTime(float seconds);  // from now on

  protected:
    void OnEnabled() override { SetTime(time); }
    void OnDisabled() override { CancelAllInvokes(); }

  private:
    void End();
};

}  // namespace game
