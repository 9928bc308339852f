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
    ASSERT_EQ(input.Pointers().size(), 2u);
    EXPECT_TRUE(input.IsPointerPressed());
    EXPECT_EQ(input.PointerPosition(), (Vector2{10, 10}));

    input.Handle({Kind::TouchMove, {11, 10}, 7});
    input.Handle({Kind::TouchMove, {14, 12}, 7});
    runtime.RunFrame();
    EXPECT_EQ(input.Pointers()[0].phase, Pointer::Phase::Moved);
    EXPECT_EQ(input.Pointers()[0].movement, (Vector2{4, 2}));
    EXPECT_EQ(input.Pointers()[1].phase, Pointer::Phase::Stationary);
    EXPECT_EQ(input.PointerPosition(), (Vector2{14, 12}));

    // The first one leaves: the second stays a touch and doesn't become the pointer.
    input.Handle({Kind::TouchUp, {14, 12}, 7});
    runtime.RunFrame();
    EXPECT_TRUE(input.IsPointerReleased());
    input.Handle({Kind::TouchMove, {60, 50}, 8});
    runtime.RunFrame();
    ASSERT_EQ(input.Pointers().size(), 1u);
    EXPECT_FALSE(input.IsPointerHeld());
    EXPECT_EQ(input.PointerPosition(), (Vector2{14, 12}));
}

TEST(Input, MouseButtonsArePointersLikeFingers) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Handle({.kind = Kind::MouseDown, .position = {10, 10}, .button = MouseButton::Right});
    input.Handle({Kind::TouchDown, {50, 50}, 3});
    runtime.RunFrame();
    ASSERT_TRUE(input.FindPointer(-2) && input.FindPointer(3));
    EXPECT_EQ(input.PointerPosition(), (Vector2{50, 50})) << "the right button never leads";

    input.Move({13, 14});
    runtime.RunFrame();
    input.Move({16, 18});
    runtime.RunFrame();
    EXPECT_EQ(input.FindPointer(-2)->movement, (Vector2{3, 4}));
    EXPECT_EQ(input.FindPointer(-2)->total, (Vector2{6, 8}));
    EXPECT_EQ(input.FindPointer(3)->total, Vector2{});
}

TEST(Input, TextsAndKeysKeepTheirOrder) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Handle({.kind = Kind::Text, .text = "a"});
    input.Handle({.kind = Kind::KeyDown, .key = Key::Backspace});
    input.Handle({.kind = Kind::Text, .text = "b"});
    runtime.RunFrame();
    std::string typed;
    for (const InputEvent& event : input.Typing()) typed += event.kind == Kind::Text ? event.text : "<";
    EXPECT_EQ(typed, "a<b");
    EXPECT_TRUE(input.IsKeyPressed(Key::Backspace));
    runtime.RunFrame();
    EXPECT_TRUE(input.Typing().empty());
}

TEST(Input, WhatIsHeldWhenTheGameGoesAwayEnds) {
    Runtime runtime;
    Input& input = Input::Get();
    input.Handle({Kind::TouchDown, {10, 10}, 1});
    runtime.RunFrame();
    runtime.SetApplicationPaused(true);
    runtime.RunFrame();
    EXPECT_EQ(input.Pointers()[0].phase, Pointer::Phase::Canceled);
    EXPECT_FALSE(input.IsPointerHeld());
}

}  // namespace
}  // namespace engine
