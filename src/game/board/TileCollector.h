#pragma once

#include <vector>

#include "game/board/Tile.h"

namespace game {

class PuzzleBoard;

// Finds the blocks of one kind on a board, in order of their cells.
class TileCollector {
  public:
    explicit TileCollector(PuzzleBoard& board) : mCurrentBoard(board) {}
    virtual ~TileCollector() = default;
    TileCollector(const TileCollector&) = delete;
    TileCollector& operator=(const TileCollector&) = delete;

    virtual void AddListeners() {}
    virtual void RemoveListeners() {}
    virtual std::vector<Tile*> Collect(bool completed) = 0;
    virtual bool Resolve() { return true; }

  protected:
    PuzzleBoard& mCurrentBoard;
};

}  // namespace game
