#pragma once

#include <span>
#include <vector>

#include "game/board/Tile.h"

namespace game {

// A board as matching sees it: a flat copy of the colours, as they are searched far more often than blocks
// move. None is what can't match: no block, another kind of block, a cover. Two cells beyond the edge may be
// read, too.
class MatchField {
  public:
    static constexpr int kMargin = 2;

    MatchField() = default;
    MatchField(int width, int height, std::span<Tile* const> tiles);

    int Width() const { return mWidth; }
    int Height() const { return mHeight; }

    // Cells are named by their place in the copy: the neighbours of `cell` are cell - 1, cell + 1,
    // cell - Stride() and cell + Stride().
    int CellAt(int x, int y) const { return (y + kMargin) * mStride + x + kMargin; }
    int Stride() const { return mStride; }
    int XOf(int cell) const { return cell % mStride - kMargin; }
    int YOf(int cell) const { return cell / mStride - kMargin; }

    BlockColor operator[](int cell) const { return mColors[static_cast<std::size_t>(cell)]; }
    void Set(int cell, BlockColor color) { mColors[static_cast<std::size_t>(cell)] = color; }
    Tile* TileAt(int x, int y) const { return mTiles[static_cast<std::size_t>(x + y * mWidth)]; }

    // Whether three in a row, three in a column or a square lie anywhere.
    struct Shapes {
        bool row = false, column = false, square = false;
    };
    Shapes FindShapes() const;

  private:
    int mWidth = 0, mHeight = 0, mStride = 0;
    std::vector<BlockColor> mColors;
    std::span<Tile* const> mTiles;
};

}  // namespace game
