#pragma once

#include "engine/core/Component.h"

namespace game {

class Tile;

// Lets the animations of a block show effects where the block is, and shake the board.
class TileKeyEvent final : public engine::Component {
  public:
    DESCRIBE(TileKeyEvent, engine::Component)
    DESCRIBE_METHODS(OnCameraShakeEvent, OnPlayEffectEvent, OnAttackEffectEvent, OnDamageEffectEvent,
                     OnExplosionEffectEvent)

    void OnCameraShakeEvent(int index);
    void OnPlayEffectEvent(int effectId);
    void OnAttackEffectEvent();
    void OnDamageEffectEvent();
    void OnExplosionEffectEvent();

  protected:
    void OnFirstFrame() override;

  private:
    void PlayEffect(int effectId);

    Tile* mTile = nullptr;  // among its parents
};

}  // namespace game
