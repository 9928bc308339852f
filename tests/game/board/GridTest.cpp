#include <gtest/gtest.h>

#include "game/board/PuzzleSuggest.h"
#include "game/board/TestBoard.h"

namespace game {
namespace {

TEST(GridTest, LaysOutALevelAndReadsItBack) {
    TestBoard board(R"(
colors: red, green, blue, yellow
board:
r g b|y
- -
g # r2 b
y b g r
b y r g
)");
    ASSERT_TRUE(board.isStarted);
    EXPECT_EQ(board.Map(), "");
}

TEST(GridTest, Plays) {
    TestBoard board(R"(
colors: red, green, blue, yellow, purple
board:
. . . . . . .
. . . . . . .
. . . . . . .
. . . . . . .
. . . . . . .
. . . . . . .
. . . . . . .
)");
    ASSERT_TRUE(board.isStarted);
    board.Settle();
    std::string last = board.Map();
    printf("%s\n", last.c_str());
    for (int i = 0; i < 3; ++i) {
        const auto& swaps = board.Board().CurrentSuggest()->PossibleColorSwaps();
        printf("%d swaps, input %d\n", int(swaps.size()), board.Board().CurrentlyHandleInput());
        if (swaps.empty()) break;
        const Swap& swap = swaps.front();
        printf("%d,%d - %d,%d\n", swap.tileA->mX, swap.tileA->mY, swap.tileB->mX, swap.tileB->mY);
        board.Board().SwapTiles(swap.tileB.Get(), swap.tileA.Get());
        board.Settle();
        printf("%s %d\n", board.Map().c_str(), board.stage.CurrentScore()->score);
    }
}

}  // namespace
}  // namespace game
