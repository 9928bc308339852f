#include <gtest/gtest.h>

#include "engine/platform/Input.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

TEST(Input, ATapWithinOneFrameIsSeenAsPressThenRelease) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Press({10, 20});
    input.Release({12, 20});

    runtime.RunFrame();
    EXPECT_TRUE(input.IsPointerPressed() && input.IsPointerHeld() && !input.IsPointerReleased());
    EXPECT_EQ(input.PointerPosition(), (Vector2{10, 20}));
    runtime.RunFrame();
    EXPECT_TRUE(!input.IsPointerPressed() && !input.IsPointerHeld() && input.IsPointerReleased());
    EXPECT_EQ(input.PointerPosition(), (Vector2{12, 20}));
    runtime.RunFrame();
    EXPECT_FALSE(input.IsPointerReleased());
}

TEST(Input, AStrokeWithinOneFrameIsSeenWhole) {
    for (const bool isTouch : {false, true}) {
        Runtime runtime;
        Input& input = Input::Get();
        input.Handle({isTouch ? Kind::TouchDown : Kind::MouseDown, {10, 20}});
        input.Handle({isTouch ? Kind::TouchMove : Kind::MouseMove, {40, 20}});
        input.Handle({isTouch ? Kind::TouchMove : Kind::MouseMove, {70, 20}});
        input.Handle({isTouch ? Kind::TouchUp : Kind::MouseUp, {70, 20}});

        runtime.RunFrame();
        EXPECT_TRUE(input.IsPointerPressed());
        EXPECT_EQ(input.PointerPosition(), (Vector2{10, 20}));
        runtime.RunFrame();
        EXPECT_TRUE(input.IsPointerHeld());
        EXPECT_EQ(input.PointerPosition(), (Vector2{70, 20}));
        runtime.RunFrame();
        EXPECT_TRUE(input.IsPointerReleased());
    }
}

TEST(Input, TheFirstFingerIsThePointer) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Handle({Kind::TouchDown, {10, 10}, 7});
    input.Handle({Kind::TouchDown, {50, 50}, 8});
    runtime.RunFrame();
    ASSERT_EQ(input.Touches().size(), 2u);
    EXPECT_TRUE(input.IsPointerPressed());
    EXPECT_EQ(input.PointerPosition(), (Vector2{10, 10}));

    input.Handle({Kind::TouchMove, {11, 10}, 7});
    input.Handle({Kind::TouchMove, {14, 12}, 7});
    runtime.RunFrame();
    EXPECT_EQ(input.Touches()[0].phase, Touch::Phase::Moved);
    EXPECT_EQ(input.Touches()[0].movement, (Vector2{4, 2}));
    EXPECT_EQ(input.Touches()[1].phase, Touch::Phase::Stationary);
    EXPECT_EQ(input.PointerPosition(), (Vector2{14, 12}));

    // The first one leaves: the second stays a touch and doesn't become the pointer.
    input.Handle({Kind::TouchUp, {14, 12}, 7});
    runtime.RunFrame();
    EXPECT_TRUE(input.IsPointerReleased());
    input.Handle({Kind::TouchMove, {60, 50}, 8});
    runtime.RunFrame();
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_FALSE(input.IsPointerHeld());
    EXPECT_EQ(input.PointerPosition(), (Vector2{14, 12}));
}

TEST(Input, WhatIsHeldWhenTheGameGoesAwayEnds) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Handle({Kind::TouchDown, {10, 10}, 1});
    runtime.RunFrame();
    runtime.SetApplicationPaused(true);
    runtime.RunFrame();
    EXPECT_EQ(input.Touches()[0].phase, Touch::Phase::Canceled);
    EXPECT_FALSE(input.IsPointerHeld());
}

}  // namespace
}  // namespace engine
