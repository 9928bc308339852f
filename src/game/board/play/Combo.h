#pragma once

#include <memory>

#include "engine/core/Ref.h"
#include "game/board/play/Tile.h"

namespace game {

class PuzzleBoard;

// A possible move: two blocks that change places, one that moves into an empty cell, or a special block that
// explodes when it is tapped.
struct Swap {
    engine::Ref<Tile> tileA, tileB;
    int tx = -1, ty = -1;  // the empty cell
    int priority = 0;

    bool isEmptySwap() const { return tileA && tx >= 0 && ty >= 0; }
};

// What happens when two blocks that belong together are swapped. The player dragged B onto A.
class Combo {
  public:
    virtual ~Combo() = default;

    virtual bool IsSwapping() const { return true; }
    // Moves the blocks within the grid; true when A moves on the screen, too.
    virtual bool Swapping(PuzzleBoard& board, int idxA, int idxB);
    virtual void Resolve(PuzzleBoard& board);

    engine::Ref<Tile> mTileA, mTileB;
};

class ComboDetector {
  public:
    std::unique_ptr<Combo> GetCombo(Tile& tileA, Tile& tileB) const;
};

}  // namespace game
