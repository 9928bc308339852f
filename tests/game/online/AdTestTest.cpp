#include <vector>

#include "engine/platform/Input.h"
#include "engine/render/PictureTest.h"
#include "game/online/AdTest.h"

namespace game {
namespace {

using AdTestButtons = engine::PictureTest;

TEST_F(AdTestButtons, StandAtTheLeftEdgeAndDoNothing) {
    AddSprite({}, {1, 1, 1, 1}, {1080, 1920});
    root.AddComponent<AdTest>();
    const engine::Image before = RunAndLook();
    const auto isButton = [&before](int x, int y) { return before.At(x, y)[0] < 100; };

    std::vector<int> tops, rights;
    for (int y = 0; y < 480; ++y) {
        if (isButton(1, y) && (y == 0 || !isButton(1, y - 1))) tops.push_back(y);
    }
    for (const int top : tops) {
        int right = 0;
        while (isButton(right, top + 10)) ++right;
        rights.push_back(right + 2);  // after the gap
    }
    EXPECT_EQ(tops, (std::vector{0, 200, 400}));
    EXPECT_EQ(rights, (std::vector{200, 200, 200}));

    for (const int top : tops) {
        engine::Input::Get().Press({100, 480.0f - static_cast<float>(top) - 50});
        engine.runtime.RunFrame();
        engine::Input::Get().Release({100, 0});
        engine.runtime.RunFrame();
    }
    EXPECT_EQ(RunAndLook().pixels, before.pixels);
}

}  // namespace
}  // namespace game
