#pragma once

#include "engine/core/Component.h"

namespace game {

// Lets the animations of its object show effects, play sounds and shake the board.
class EffectAniEvent final : public engine::Component {
  public:
    DESCRIBE(EffectAniEvent, engine::Component)
    DESCRIBE_METHODS(CreateEffect, PlaySound, OnCameraShakeEvent)

    void CreateEffect(int effectId);  // where this object is
    void PlaySound(int soundId);
    void OnCameraShakeEvent(int index);
};

}  // namespace game
