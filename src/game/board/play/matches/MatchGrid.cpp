#include "game/board/play/matches/MatchGrid.h"

#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleTileGrid.h"

namespace game {

MatchGrid::MatchGrid(const PuzzleTileGrid& grid)
    : mWidth(grid.Width()),
      mHeight(grid.Height()),
      mStride(mWidth + 2 * kMargin),
      mColors(static_cast<std::size_t>(mStride * (mHeight + 2 * kMargin)),
              static_cast<Color>(BlockColor::None)),
      mTiles(grid.CenterLayer()) {
    // Without covers, it is enough to ask the colour block itself.
    const bool hasCovers = grid.HasTiles(TileLayer::Upper);
    const auto colorOf = [hasCovers](Tile* tile) {
        if (hasCovers) return GetMatchBlockColor(tile);
        const bool canMatch = GetTile(tile) && tile->IsMatchCheck() && tile->Tile::IsAvailable();
        return canMatch ? tile->color : BlockColor::None;
    };
    Tile* const* tile = mTiles.data();
    for (int y = 0; y < mHeight; ++y) {
        Color* color = &mColors[static_cast<std::size_t>(CellAt(0, y))];
        for (int x = 0; x < mWidth; ++x) *color++ = static_cast<Color>(colorOf(*tile++));
    }
}

MatchGrid::Shapes MatchGrid::FindShapes() const {
    const Color* first = &mColors[static_cast<std::size_t>(CellAt(0, 0))];
    const int count = mHeight * mStride - 2 * kMargin;
    const int down = mStride;
    std::uint8_t row = 0, column = 0, square = 0;
    for (int i = 0; i < count; ++i) {
        const Color* cell = first + i;
        const std::uint8_t isColor = cell[0] != static_cast<Color>(BlockColor::None);
        const std::uint8_t right = isColor & (cell[1] == cell[0]);
        const std::uint8_t below = isColor & (cell[down] == cell[0]);
        row |= right & (cell[2] == cell[0]);
        column |= below & (cell[2 * down] == cell[0]);
        square |= right & below & (cell[down + 1] == cell[0]);
    }
    return {row != 0, column != 0, square != 0};
}

std::vector<std::uint8_t> MatchGrid::FindMoves() const {
    std::vector<std::uint8_t> arrivals(mColors.size()), moves(mColors.size());
    AddArrivals(-1, mStride, kLeft, arrivals.data());
    AddArrivals(1, mStride, kRight, arrivals.data());
    AddArrivals(-mStride, 1, kAbove, arrivals.data());
    AddArrivals(mStride, 1, kBelow, arrivals.data());
    // A block that arrives here from the left has moved to the right from its own cell.
    for (int i = CellAt(0, 0), end = CellAt(mWidth, mHeight - 1); i < end; ++i) {
        const std::uint8_t* cell = arrivals.data() + i;
        moves[static_cast<std::size_t>(i)] = static_cast<std::uint8_t>(
            cell[0] | ((cell[-1] & kRight) >> 1 | (cell[1] & kLeft) << 1 | (cell[-mStride] & kBelow) >> 1 |
                       (cell[mStride] & kAbove) << 1)
                          << kThere);
    }
    return moves;
}

// Where a block that comes `from` a neighbour would be matched. Its old cell doesn't count, as another block
// lies there by then.
void MatchGrid::AddArrivals(int from, int across, Side side, std::uint8_t* __restrict arrivals) const {
    const Color* colors = mColors.data();
    for (int i = CellAt(0, 0), end = CellAt(mWidth, mHeight - 1); i < end; ++i) {
        const Color* cell = colors + i;
        const Color color = cell[from];
        const std::uint8_t ahead = cell[-from] == color;
        const std::uint8_t left = cell[-across] == color, right = cell[across] == color;
        const std::uint8_t line = (ahead & (cell[-2 * from] == color)) | (left & right) |
                                  (left & (cell[-2 * across] == color)) |
                                  (right & (cell[2 * across] == color));
        const std::uint8_t square =
            ahead & ((left & (cell[-from - across] == color)) | (right & (cell[-from + across] == color)));
        const std::uint8_t isColor = color != static_cast<Color>(BlockColor::None);
        arrivals[i] |= static_cast<std::uint8_t>((isColor & (line | square)) * side);
    }
}

}  // namespace game
