#include "game/board/MatchField.h"

#include "game/board/PuzzleBlockExtension.h"

namespace game {

MatchField::MatchField(int width, int height, std::span<Tile* const> tiles)
    : mWidth(width),
      mHeight(height),
      mStride(width + 2 * kMargin),
      mColors(static_cast<std::size_t>(mStride * (height + 2 * kMargin)), BlockColor::None),
      mTiles(tiles) {
    Tile* const* tile = tiles.data();
    for (int y = 0; y < height; ++y) {
        BlockColor* color = &mColors[static_cast<std::size_t>(CellAt(0, y))];
        for (int x = 0; x < width; ++x) *color++ = GetMatchBlockColor(*tile++);
    }
}

MatchField::Shapes MatchField::FindShapes() const {
    Shapes found;
    for (int y = 0; y < mHeight; ++y) {
        const BlockColor* row = &mColors[static_cast<std::size_t>(CellAt(0, y))];
        for (const BlockColor* cell = row; cell < row + mWidth; ++cell) {
            if (*cell == BlockColor::None) continue;
            const bool right = cell[1] == *cell, below = cell[mStride] == *cell;
            found.row |= right && cell[2] == *cell;
            found.column |= below && cell[2 * mStride] == *cell;
            found.square |= right && below && cell[mStride + 1] == *cell;
        }
    }
    return found;
}

}  // namespace game
