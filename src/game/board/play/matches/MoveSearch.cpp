#include "game/board/play/matches/MoveSearch.h"

#include <algorithm>

#include "game/board/play/matches/MatchDetector.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

int PriorityOf(BlockMatchType type, int horizontal, int vertical) {
    const auto pattern = GameTableManager::GetMatchData(type, std::array{horizontal, vertical});
    return pattern ? pattern->priority : 0;
}

}  // namespace

MatchPriorities MatchPriorities::FromTables() {
    MatchPriorities priorities;
    for (int count = 3; count <= kLongestLine; ++count) {
        priorities.horizontal[static_cast<std::size_t>(count)] =
            PriorityOf(BlockMatchType::Horizontal, count, 0);
        priorities.vertical[static_cast<std::size_t>(count)] = PriorityOf(BlockMatchType::Vertical, 0, count);
    }
    priorities.tShape = PriorityOf(BlockMatchType::TShape, 3, 3);
    priorities.lShape = PriorityOf(BlockMatchType::LShape, 3, 3);
    priorities.square = PriorityOf(BlockMatchType::Square, 2, 2);
    return priorities;
}

bool MoveSearch::HasMatch(int cell, int& priority, std::vector<int>* matched) const {
    priority = 0;
    if (mGrid[cell] == BlockColor::None) return false;

    const bool isRow = FindLine(cell, 1, mPriorities.horizontal, priority, matched);
    if (isRow && priority == mPriorities.horizontal[kLongestLine]) return true;
    const bool isColumn = FindLine(cell, mGrid.Stride(), mPriorities.vertical, priority, matched);
    if ((isRow || isColumn) && priority == mPriorities.vertical[kLongestLine]) return true;

    // Each of these shapes contains a row through the cell.
    if (isRow && (FindShapes(cell, kTShapes, mPriorities.tShape, priority, matched) ||
                  FindShapes(cell, kLShapes, mPriorities.lShape, priority, matched))) {
        return true;
    }
    if (priority < mPriorities.square && FindSquare(cell, priority, matched)) return true;
    return isRow || isColumn;
}

bool MoveSearch::FindLine(int cell, int step, const std::array<int, 6>& priorities, int& priority,
                          std::vector<int>* matched) const {
    const BlockColor color = mGrid[cell];
    int before = 0, after = 0;
    while (before < kLongestLine - 1 && mGrid[cell - (before + 1) * step] == color) ++before;
    while (before + after < kLongestLine - 1 && mGrid[cell + (after + 1) * step] == color) ++after;
    const int count = before + 1 + after;
    if (count < 3) return false;

    priority = std::max(priority, priorities[static_cast<std::size_t>(count)]);
    if (matched) {
        matched->clear();
        for (int i = 1; i <= before; ++i) matched->push_back(cell - i * step);
        for (int i = 1; i <= after; ++i) matched->push_back(cell + i * step);
    }
    return true;
}

bool MoveSearch::FindShapes(int cell, std::span<const MatchShape> shapes, int worth, int& priority,
                            std::vector<int>* matched) const {
    bool hasFound = false;
    for (const MatchShape& shape : shapes) {
        const auto cellOf = [&](MatchCell offset) { return cell + offset.x + offset.y * mGrid.Stride(); };
        const auto isSame = [&](MatchCell offset) { return mGrid[cellOf(offset)] == mGrid[cell]; };
        if (!std::ranges::all_of(shape.cells, isSame)) continue;
        if (matched && !hasFound) matched->clear();
        hasFound = true;
        if (!matched) break;
        for (const MatchCell offset : shape.cells) {
            if (!std::ranges::count(*matched, cellOf(offset))) matched->push_back(cellOf(offset));
        }
    }
    if (hasFound) priority = std::max(priority, worth);
    return hasFound;
}

bool MoveSearch::FindSquare(int cell, int& priority, std::vector<int>* matched) const {
    const BlockColor color = mGrid[cell];
    for (const int vertical : {-mGrid.Stride(), mGrid.Stride()}) {
        if (mGrid[cell + vertical] != color) continue;
        for (const int horizontal : {-1, 1}) {
            if (mGrid[cell + horizontal] != color || mGrid[cell + horizontal + vertical] != color) continue;
            priority = std::max(priority, mPriorities.square);
            if (matched) *matched = {cell + vertical, cell + horizontal, cell + horizontal + vertical};
            return true;
        }
    }
    return false;
}

}  // namespace game
