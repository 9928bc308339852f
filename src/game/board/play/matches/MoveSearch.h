#pragma once

#include <array>
#include <span>
#include <vector>

#include "game/board/play/matches/MatchGrid.h"

namespace game {

struct MatchShape;

// How much a match is worth as a hint, by the length of a line or by its shape.
struct MatchPriorities {
    std::array<int, 6> horizontal{}, vertical{};
    int tShape = 0, lShape = 0, square = 0;

    static MatchPriorities FromTables();
};

// Tries a move on a copy of the colours, and undoes it at the end of its life.
class MoveTrial {
  public:
    MoveTrial(MatchGrid& grid, int cellA, BlockColor atA, int cellB, BlockColor atB)
        : mGrid(grid), mCellA(cellA), mCellB(cellB), mWasAtA(grid[cellA]), mWasAtB(grid[cellB]) {
        grid.Set(cellA, atA);
        grid.Set(cellB, atB);
    }
    ~MoveTrial() {
        mGrid.Set(mCellA, mWasAtA);
        mGrid.Set(mCellB, mWasAtB);
    }
    MoveTrial(const MoveTrial&) = delete;
    MoveTrial& operator=(const MoveTrial&) = delete;

  private:
    MatchGrid& mGrid;
    int mCellA, mCellB;
    BlockColor mWasAtA, mWasAtB;
};

// Searches a copy of the board's colours for what a move would match.
class MoveSearch {
  public:
    MoveSearch(const MatchPriorities& priorities, MatchGrid grid)
        : mPriorities(priorities), mGrid(std::move(grid)), mMoves(mGrid.FindMoves()) {}

    MatchGrid& Grid() { return mGrid; }

    // Which moves make a match, without trying them. Valid only if the grid had no matches, and until it is
    // changed.
    std::uint8_t Moves(int cell) const { return mMoves[static_cast<std::size_t>(cell)]; }

    // Whether the block on this cell is part of a match, and how much that is worth. `matched` receives the
    // other cells of one such match.
    bool HasMatch(int cell, int& priority, std::vector<int>* matched = nullptr) const;

  private:
    bool FindLine(int cell, int step, const std::array<int, 6>& priorities, int& priority,
                  std::vector<int>* matched) const;
    bool FindShapes(int cell, std::span<const MatchShape> shapes, int worth, int& priority,
                    std::vector<int>* matched) const;
    bool FindSquare(int cell, int& priority, std::vector<int>* matched) const;

    const MatchPriorities& mPriorities;
    MatchGrid mGrid;
    std::vector<std::uint8_t> mMoves;
};

}  // namespace game
