#pragma once

#include "engine/core/Component.h"

namespace game {

// Carries the object of a block somewhere by itself, in a way of its own.
class TileMovement : public engine::Component {
  public:
    DESCRIBE(TileMovement, engine::Component)
};

}  // namespace game
