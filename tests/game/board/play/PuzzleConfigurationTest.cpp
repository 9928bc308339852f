#include <gtest/gtest.h>

#include "game/board/play/PuzzleConfiguration.h"

namespace game {
namespace {

TEST(PuzzleConfiguration, KeepsTimesInBounds) {
    PuzzleConfiguration conf;
    conf.Initialize();
    EXPECT_EQ(conf.mEaseInBlockDragMovementTime, 0.16f);
    EXPECT_EQ(conf.mEaseOutBlockDragMovementTime, 0.12f);

    conf.mEaseInBlockDragMovementTime = 0;
    conf.mEaseOutBlockDragMovementTime = 30;
    conf.mEaseTrainBlockSpeedMovementCurve.keys.resize(2);
    conf.Initialize();
    PuzzleConfiguration copy;
    copy.Copy(conf);
    EXPECT_EQ(copy.mEaseInBlockDragMovementTime, 0.01f);
    EXPECT_EQ(copy.mEaseOutBlockDragMovementTime, 10);
    EXPECT_TRUE(copy.mEaseTrainBlockSpeedMovementCurve.keys.empty()) << "trains keep their own";
}

}  // namespace
}  // namespace game
