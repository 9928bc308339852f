#include <gtest/gtest.h>

#include "engine/motion/Animator.h"
#include "engine/motion/Body.h"
#include "game/board/TestBoard.h"
#include "game/board/elements/GuidedMovement.h"

namespace game {
namespace {

// Frames are drawn between the steps of a flight. Some of these flights also run out of time, and then end in
// a straight line.
TEST(GuidedMovementTest, ABeeIsSeenOnItsWayInEveryFrameAndNeverBeyondItsGoal) {
    TestBoard game("colors: red, green, blue, yellow\ngoal: 1 points\nboard:\nG r g b\n");
    game.runtime.AllowLeaps(false);
    game.Settle(1);
    Tile& bee = *game.Board().GetCenterTile(0, 0);
    auto& body = *bee.Object().GetComponentInChildren<engine::Body>(true);
    const engine::Vector2 start = body.Position();
    const float cell = game.Grid().TileSize();
    for (int x = -8; x <= 8; x += 2) {
        for (int y = -8; y <= 8; y += 2) {
            if (x == 0 && y == 0) continue;
            SCOPED_TRACE(std::to_string(x) + ", " + std::to_string(y));
            body.Reset();
            bee.Animator->SetEnabled(true);
            const engine::Vector2 way{cell * static_cast<float>(x), cell * static_cast<float>(y)};
            const engine::Vector2 goal = start + way;
            bool hasArrived = false;
            bee.Object().GetComponent<GuidedMovement>()->Move({goal.x, goal.y, 0}, true,
                                                              [&] { hasArrived = true; });
            engine::Vector2 last = start;
            for (int frame = 0; frame < 300 && !hasArrived; ++frame) {
                game.runtime.RunFrame();
                const engine::Vector3 shown = body.Object().Position();
                const engine::Vector2 place{shown.x, shown.y};
                const engine::Vector2 beyond = place - goal;
                EXPECT_LT(beyond.x * way.x + beyond.y * way.y, 0.1f * cell * engine::Length(way));
                const bool isFlying = last != start && engine::Length(beyond) > 0.1f * cell;
                if (isFlying && !hasArrived) EXPECT_GT(engine::Length(place - last), 0.0f);
                last = place;
            }
            EXPECT_TRUE(hasArrived);
        }
    }
}

}  // namespace
}  // namespace game
