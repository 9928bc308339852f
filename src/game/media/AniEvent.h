#pragma once

#include "engine/core/Component.h"

namespace game {

// Lets the animations of its object show effects.
class AniEvent final : public engine::Component {
  public:
    DESCRIBE(AniEvent, engine::Component)
    DESCRIBE_METHODS(ShowEffect, ShowEffectAttachParent, ShowEffectAttachParentScale)

    void ShowEffect(int effectId);
    void ShowEffectAttachParent(int effectId);       // on this object, upright within it
    void ShowEffectAttachParentScale(int effectId);  // the same, also at its scale
};

}  // namespace game
