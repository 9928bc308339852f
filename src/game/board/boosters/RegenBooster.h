#pragma once

#include "game/board/boosters/Booster.h"

namespace game {

// Shuffles the board.
class RegenBooster final : public Booster {
  public:
    using Booster::Resolve;
    virtual void Resolve(PuzzleBoard* board, int effectIndex, engine::Callback callback);
};

}  // namespace game
