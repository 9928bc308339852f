#pragma once

#include "game/flow/GameSceneType.h"
#include "game/foundation/Host.h"

namespace game {

// What the player's save asks of the rooms above it, or tells them beyond what UIEvent carries.
class PlayerHost : public Host<PlayerHost> {
  public:
    virtual ~PlayerHost() = default;

    virtual GameSceneType GetCurSceneType() { return GameSceneType::None; }
};

}  // namespace game
