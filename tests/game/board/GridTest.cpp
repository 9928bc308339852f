#include <gtest/gtest.h>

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
    EXPECT_EQ(board.Map(),
              "r  g  b |y\n"
              "-  -\n"
              "g  #  r2 b\n"
              "y  b  g  r\n"
              "b  y  r  g\n");
}

}  // namespace
}  // namespace game
