#pragma once

#include <vector>

#include "engine/core/Function.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "game/board/play/Tile.h"

namespace game {

class PuzzleBoard;

// Acts on the board once, outside the player's moves. Its SetResolveData, if it has one, chooses the
// blocks; then a Resolve with a callback does the work.
class Booster {
  public:
    virtual ~Booster() = default;
    virtual void Resolve(PuzzleBoard& /*board*/, Tile* /*tile*/) {}

    // What a booster hits on a cell, or nothing.
    static Tile* GetHitTile(const PuzzleBoard& board, int cell);
};

}  // namespace game
