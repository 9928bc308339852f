#include "engine/platform/Input.h"
#include "engine/render/PictureTest.h"
#include "game/foundation/FpsLogger.h"

namespace game {
namespace {

using FpsOverlay = engine::PictureTest;

TEST_F(FpsOverlay, SmoothsAndShowsTheFrameRateAtTheLowerLeft) {
    FpsLogger logger("V1.0 (DEV)");
    logger.Draw();  // before the first frame: 0 fps
    logger.Update(0);
    EXPECT_EQ(logger.FpsTime(), 0);
    logger.Update(0.016f);
    EXPECT_FLOAT_EQ(logger.FpsTime(), 0.0016f);

    logger.Draw();
    const auto countCyan = [](const engine::Image& picture, int fromX, int fromY) {
        int count = 0;
        for (int y = fromY; y < fromY + 20; ++y) {
            for (int x = fromX; x < fromX + 100; ++x) {
                const std::uint8_t* pixel = picture.At(x, y);
                count += pixel[0] < 60 && pixel[1] > 150 && pixel[2] > 150;
            }
        }
        return count;
    };
    const engine::Image picture = RunAndLook();
    EXPECT_GT(countCyan(picture, 0, 460), 50);
    EXPECT_EQ(countCyan(picture, 0, 400), 0);
    EXPECT_EQ(countCyan(RunAndLook(), 0, 460), 0);  // Draw wasn't called in this frame
}

TEST_F(FpsOverlay, ButtonsArePressedWhereTheyStand) {
    engine::Overlay& overlay = engine::Overlay::Get();
    const engine::Rect rect{10, 20, 50, 30};  // from the upper left corner
    engine::Input::Get().Press({30, 480 - 35});
    engine.runtime.RunFrame();
    EXPECT_TRUE(overlay.Button(rect, "Win"));
    EXPECT_FALSE(overlay.Button({10, 60, 50, 30}, "Lose"));
    engine.runtime.RunFrame();
    EXPECT_FALSE(overlay.Button(rect, "Win"));
}

}  // namespace
}  // namespace game
