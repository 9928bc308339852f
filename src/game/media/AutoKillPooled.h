#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Component.h"

namespace game {

// Lives for a while after each activation, then goes back to its pool; what has none is destroyed.
class AutoKillPooled final : public engine::Component {
  public:
    float time = 2;        // seconds of game time
    bool onUpdate = true;  // or it lives on until it is told to go on counting
    DESCRIBE(AutoKillPooled, engine::Component, time, onUpdate)

    void SetTime(float seconds);
    void SetOnUpdate(bool counts);

  protected:
    void OnEnabled() override;
    void OnDisabled() override { CancelAllInvokes(); }

  private:
    void GoOn();
    void End();

    engine::Nanoseconds mElapsed = 0;  // before it last went on
    engine::Nanoseconds mStart = 0;    // when it did
};

}  // namespace game
