#pragma once

#include "engine/core/Component.h"
#include "engine/core/Enum.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/motion/Tween.h"
#include "engine/render/ParticleSystem.h"

namespace game {

ENUM(TownAnswer, None, Hop, Hops, Swell, Wobble)

// Something in the town that answers a tap: with a sound, a movement, perhaps a splash. It is touched where
// its picture is, or a little around a small one.
class TownThing : public engine::Component {
  public:
    int sound = -1;
    TownAnswer answer = TownAnswer::None;
    engine::OptionalRef<engine::ParticleSystem> splash;
    DESCRIBE(TownThing, engine::Component, sound, answer, splash)

    void Tap();

  protected:
    void OnCreated() override;
    virtual void OnTap() {}
    virtual bool EndsByTap() { return false; }  // what an earlier tap has begun; then nothing else happens

  private:
    engine::TweenHandle Move();

    engine::TweenHandle mMovement;
};

}  // namespace game
