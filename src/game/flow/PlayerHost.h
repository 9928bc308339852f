#pragma once

#include "engine/core/Function.h"
#include "game/foundation/Host.h"

namespace game {

// What the player's save tells the rooms above it, beyond what UIEvent carries.
class PlayerHost : public Host<PlayerHost> {
  public:
    virtual ~PlayerHost() = default;

    // The player's changes can't be written: the disk is full, or the folder refuses. Told once; when `retry`
    // has tried again and failed, anew.
    virtual void OnWriteFailed(bool /*isDiskFull*/, engine::Callback /*retry*/) {}

    // The server can't be reached, and so what the player has just asked of it isn't sent.
    virtual void OnNoAnswer() {}

    // Another state has taken the place of the player's: what was shown or going on belongs to the old one.
    virtual void OnStateReplaced() {}
};

}  // namespace game
