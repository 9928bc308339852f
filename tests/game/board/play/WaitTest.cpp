#include <gtest/gtest.h>

#include "game/board/TestBoard.h"
#include "game/board/play/PuzzleYieldInstruction.h"

namespace game {
namespace {

using Wait = PuzzleYieldInstruction;

// Frames until the wait is over, at most 100.
int FramesOf(TestBoard& game, engine::Routine wait) {
    const engine::RoutineHandle running = game.stage.StartRoutine(std::move(wait));
    int frames = 0;
    for (; running.IsRunning() && frames < 100; ++frames) game.runtime.RunFrame();
    return frames;
}

TEST(WaitTest, EndsWhenTheBoardRests) {
    TestBoard game("colors: red, green, blue, yellow\nboard:\n. . . .\n. . . .\n. . . .\n");
    game.Settle();
    PuzzleBoard* board = &game.Board();
    float waited = -1;
    EXPECT_EQ(
        FramesOf(game, Wait::WaitWhileApplyGravitySync(board, [&](float seconds) { waited = seconds; })), 2);
    EXPECT_NEAR(waited, 2 / 60.0f, 1e-4f);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhileRearrangingSync(board)), 0);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhileRegenSync(nullptr)), 0);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhilePauseSync()), 0);

    BusyHold hold = board->Hold(PBCondiType::Rearranging);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhileApplyGravitySync(board)), 100);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhileRearrangingSync(board)), 100);
    hold = board->Hold(PBCondiType::Awarding);  // doesn't move blocks by itself
    EXPECT_EQ(FramesOf(game, Wait::WaitWhileApplyGravitySync(board)), 2);
    game.runtime.clock.SetTimeScale(0);
    EXPECT_EQ(FramesOf(game, Wait::WaitWhilePauseSync()), 100);
}

}  // namespace
}  // namespace game
