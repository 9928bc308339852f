#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/Template.h"
#include "engine/core/Runtime.h"
#include "engine/platform/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/widgets/UIRoot.h"
#include "game/ui/lobby/town/DayLight.h"
#include "game/ui/lobby/town/LobbyCameraController.h"
#include "game/ui/lobby/town/TownAnimal.h"
#include "game/ui/lobby/town/TownThing.h"

namespace game {
namespace {

TEST(DayLight, FollowsThePhonesClock) {
    struct Case {
        int hour, minute;
        DayLight light;
    };
    for (const Case& c : {Case{12, 0, {1, 0, 0}}, Case{19, 5, {0.5f, 0.5f, 0}}, Case{19, 30, {0, 1, 0}},
                          Case{20, 5, {0, 0.5f, 0.5f}}, Case{23, 59, {0, 0, 1}}, Case{0, 0, {0, 0, 1}},
                          Case{6, 5, {0, 0.5f, 0.5f}}, Case{7, 10, {1, 0, 0}}}) {
        const DayLight light = DayLight::At(*engine::DateTime::FromParts(
            {.year = 2026, .month = 5, .day = 1, .hour = c.hour, .minute = c.minute}));
        EXPECT_NEAR(light.day, c.light.day, 1e-3f) << c.hour << ":" << c.minute;
        EXPECT_NEAR(light.dusk, c.light.dusk, 1e-3f) << c.hour << ":" << c.minute;
        EXPECT_NEAR(light.evening, c.light.evening, 1e-3f) << c.hour << ":" << c.minute;
    }
}

// A picture of 3600 x 2400 design units in the middle of the world, seen through a movable camera.
struct TownCamera : testing::Test {
    explicit TownCamera(engine::Vector2 size = engine::UIRoot::kDesignSize) : screen(size) {
        auto& picture = engine::SceneObject::Create("picture").AddComponent<engine::PickBox>();
        picture.size = {3.75f, 2.5f};
        engine::SceneObject& eye = engine::SceneObject::Create("eye");
        camera = &eye.AddComponent<engine::Camera>();
        camera->keepsWidth = true;
        controller = &eye.AddComponent<LobbyCameraController>();
        controller->mZoomBounds = {0.625f, 1.25f};
        controller->mBoxCollider = &picture;
    }
    void Drag(engine::Vector2 from, engine::Vector2 to) {
        engine::Input& input = engine::Input::Get();
        input.Press(from);
        runtime.RunFrame();
        for (int i = 1; i <= 10; ++i) {
            input.Move(from + (to - from) * (static_cast<float>(i) / 10));
            runtime.RunFrame();
        }
        input.Release(to);
        runtime.RunFor(2);
    }
    // Moves two fingers from one distance between them to another.
    void Pinch(float from, float to) {
        const auto touch = [](engine::InputEvent::Kind kind, std::int64_t finger, float x) {
            engine::Input::Get().Handle({.kind = kind, .position = {540 + x, 960}, .finger = finger});
        };
        using enum engine::InputEvent::Kind;
        touch(TouchDown, 1, -from / 2);
        touch(TouchDown, 2, from / 2);
        runtime.RunFrame();
        touch(TouchMove, 1, -to / 2);
        touch(TouchMove, 2, to / 2);
        runtime.RunFrame();
        touch(TouchUp, 1, -to / 2);
        touch(TouchUp, 2, to / 2);
        runtime.RunFor(2);
    }
    void ExpectInside() const {
        const engine::Vector2 low{camera->ScreenToWorld({}).x, camera->ScreenToWorld({}).y};
        const engine::Vector3 high = camera->ScreenToWorld(engine::ScreenSize());
        EXPECT_GE(low.x, -1.8751f);
        EXPECT_GE(low.y, -1.2501f);
        EXPECT_LE(high.x, 1.8751f);
        EXPECT_LE(high.y, 1.2501f);
    }

    engine::NullWindow screen;
    engine::Runtime runtime;
    engine::Camera* camera;
    LobbyCameraController* controller;
};

TEST_F(TownCamera, ThePictureStaysUnderTheFinger) {
    const engine::Vector3 touched = camera->ScreenToWorld({700, 900});
    Drag({700, 900}, {300, 950});
    const engine::Vector3 now = camera->ScreenToWorld({300, 950});
    EXPECT_NEAR(now.x, touched.x, 0.005f);
    EXPECT_NEAR(now.y, touched.y, 0.005f);
}

TEST_F(TownCamera, NeverLeavesThePictureAndTurnsBackAtOnce) {
    for (int i = 0; i < 4; ++i) Drag({1000, 900}, {50, 900});
    ExpectInside();
    const float atTheEnd = camera->Object().Position().x;
    Drag({500, 900}, {600, 900});
    EXPECT_LT(camera->Object().Position().x, atTheEnd - 0.05f);
}

TEST_F(TownCamera, TwoFingersBringItNearerUpToABound) {
    Pinch(200, 250);
    EXPECT_NEAR(camera->HalfHeight(), 0.8f, 0.01f);
    Pinch(100, 900);
    EXPECT_NEAR(camera->HalfHeight(), 0.625f, 0.001f);
    Pinch(900, 100);
    EXPECT_NEAR(camera->HalfHeight(), 1.25f, 0.001f);
    ExpectInside();
}

struct LongPhone : TownCamera {
    LongPhone() : TownCamera({1080, 2520}) {}
};
TEST_F(LongPhone, SeesNoMoreThanThePicture) {
    runtime.RunFor(1);
    EXPECT_NEAR(camera->HalfHeight(), 1.25f, 0.001f);
    ExpectInside();
}

// The raccoon sank a little deeper with each tap.
TEST_F(TownCamera, AnAnimalComesBackUpHoweverOftenItIsTapped) {
    auto& animal = engine::SceneObject::Create("raccoon").AddComponent<TownAnimal>();
    animal.body = &animal.Object().AddComponent<engine::SpriteRenderer>();
    animal.hides = 60;
    for (int taps = 0; taps < 3; ++taps) {
        animal.Tap();
        runtime.RunFor(0.5f);
        EXPECT_EQ(animal.Object().LocalPosition().y, -60);
    }
    runtime.RunFor(3);
    EXPECT_EQ(animal.Object().LocalPosition().y, 0);
}

TEST_F(TownCamera, ASignpostWobblesWithoutFallingOver) {
    auto& sign = engine::SceneObject::Create("sign").AddComponent<TownThing>();
    sign.answer = TownAnswer::Wobble;
    sign.Tap();
    float farthest = 0;
    for (int i = 0; i < 30; ++i) {
        runtime.RunFor(0.02f);
        const float lean = std::abs(std::remainder(sign.Object().LocalEuler().z, 360.0f));
        farthest = std::max(farthest, lean);
    }
    EXPECT_GT(farthest, 4);
    EXPECT_LT(farthest, 7);
    EXPECT_NEAR(std::remainder(sign.Object().LocalEuler().z, 360.0f), 0, 0.01f);
}

}  // namespace
}  // namespace game
