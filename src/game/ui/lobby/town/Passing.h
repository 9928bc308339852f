#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"

namespace game {

// Goes from one place to another, and again from the beginning: clouds, gulls, the snail. The first time it
// begins where it stands.
class Passing final : public engine::Component {
  public:
    engine::Vector2 from{}, to{};
    float seconds = 10;
    engine::Vector2 pause{};  // seconds out of sight before it comes again, from this many up to that
    float arch = 0;           // higher in the middle of its way
    float waves = 0;          // up and down while it goes
    DESCRIBE(Passing, engine::Component, from, to, seconds, pause, arch, waves)

  protected:
    void OnCreated() override;
    void OnUpdate() override;

  private:
    engine::Random mChance;
    float mBegin = 0;  // game time at which it set out
};

}  // namespace game
