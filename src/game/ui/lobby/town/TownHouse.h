#pragma once

#include "engine/render/SpriteRenderer.h"
#include "game/ui/lobby/town/TownThing.h"

namespace game {

// A house in the picture of the street: what its field shows of that swells for a moment.
class TownHouse final : public TownThing {
  public:
    engine::Ref<engine::SpriteRenderer> street;  // the picture; both stand upright below the same parent
    DESCRIBE(TownHouse, TownThing, street)

  protected:
    void OnTap() override;
};

}  // namespace game
