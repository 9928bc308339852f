#include <gtest/gtest.h>

#include "game/board/TestBoard.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/board/play/PuzzleCamera.h"
#include "game/tables/ResourceTables.h"

// The boards of a stage's phases, and the camera before them.

namespace game {
namespace {

const std::string kLevel = "colors: red, green, blue\ngoal: 10 red\nboard:\n. . .\n. . .\n. . .\n";

TEST(PhasesTest, ShowTheLastFirstAndGoOnFromTheFirst) {
    TestBoard game({kLevel, kLevel, kLevel});
    PuzzleBoardScroller& scroller = *game.stage.CurrentScroller();
    const auto shown = [&] {
        const float size = scroller.GetPhasePosition(2).x;
        return 1 + std::lround((scroller.RelativeOffset.x - scroller.Object().LocalPosition().x) / size);
    };
    EXPECT_EQ(shown(), 3);
    game.Settle(1.75f);
    EXPECT_EQ(shown(), 2);
    game.Settle(1.75f);
    EXPECT_EQ(shown(), 1);
    ASSERT_EQ(scroller.GetPhaseTotalGoalList().size(), 1u);
    EXPECT_EQ(scroller.GetPhaseTotalGoalList().front()->totalCount, 30);

    int arrivals = 0;
    for (int phase = 2; phase <= 4; ++phase) {
        scroller.NextPhase([&] { ++arrivals; });
        game.Settle(1.3f);
        EXPECT_EQ(shown(), std::min(phase, 3));
    }
    EXPECT_EQ(arrivals, 2) << "there is no fourth";
    EXPECT_TRUE(scroller.IsLastPhase());
}

TEST(PhasesTest, TheCameraShakesByTheTableOnceAtATime) {
    TestBoard game(kLevel);
    GameTableManager::LoadEffectTable();
    engine::SceneObject& object = engine::SceneObject::Create("camera");
    auto& camera = object.AddComponent<PuzzleCamera>();

    PuzzleCamera::DOCameraShake(1);  // for 0.35 s
    game.Settle(0.2f);
    EXPECT_NE(object.LocalPosition(), engine::Vector3());
    PuzzleCamera::DOCameraShake(1);
    game.Settle(0.2f);
    EXPECT_FALSE(PuzzleCamera::IsShakePlaying()) << "the second one never began";
    EXPECT_EQ(object.LocalPosition(), engine::Vector3());

    PuzzleCamera::DOCameraShake(1);
    game.Settle(0.1f);
    PuzzleCamera::OnClosedLevel();
    EXPECT_EQ(object.LocalPosition(), engine::Vector3());

    std::vector<float> arrivals;
    const auto note = [&] { arrivals.push_back(object.LocalPosition().x); };
    camera.IntroPhaseMove({{100, 7, 0}, {50, 7, 0}}, note);
    game.Settle(4.1f);
    camera.NextPhaseMove({80, 7, 0}, note);
    game.Settle(1.6f);
    EXPECT_EQ(arrivals, (std::vector<float>{50, 80}));
    EXPECT_EQ(object.LocalPosition().y, 0);
}

}  // namespace
}  // namespace game
