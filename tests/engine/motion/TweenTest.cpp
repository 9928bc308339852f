#include <gtest/gtest.h>

#include <string>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {
namespace {

class Waiter : public Component {
  public:
    DESCRIBE(Waiter, Component)

    Routine WaitFor(TweenHandle tween) { co_await tween; }
};

class Tweens : public testing::Test {
  protected:
    Runtime runtime;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& block = SceneObject::Create("block", &parent);
    std::string said;

    Callback Say(char mark) {
        return [this, mark] { said += mark; };
    }
    void RunFrames(int count) {
        runtime.AllowLeaps(false);
        for (int i = 0; i < count; ++i) runtime.RunFrame();
        runtime.AllowLeaps(true);
    }
};

TEST_F(Tweens, MoveWhatTheyNameAndArriveExactly) {
    parent.SetLocalPosition({10, 0, 0});
    float alpha = 1;
    Color color{0, 0, 0, 1};
    const auto near = [](Vector3 a, Vector3 b) { return Length(a - b) < 1e-4f; };
    struct Case {
        const char* name;
        Tween tween;
        std::function<bool(bool atEnd)> test;
    };
    // All take 0.1 s, so that three frames are half of the way.
    Case cases[] = {
        {"world position", Tween::Move(block, {4, 2, 0}, 0.1f),
         [&](bool end) {
             return near(block.Position(), end ? Vector3{4, 2, 0} : Vector3{7, 1, 0});
         }},
        {"local position", Tween::MoveLocal(block, {4, 2, 0}, 0.1f),
         [&](bool end) {
             return block.LocalPosition() == (end ? Vector3{4, 2, 0} : Vector3{2, 1, 0});
         }},
        {"one axis", Tween::MoveLocal(block, {4, 2, 0}, 0.1f).SetAxes(Axes::Y),
         [&](bool end) {
             return block.LocalPosition() == (end ? Vector3{0, 2, 0} : Vector3{0, 1, 0});
         }},
        {"more than a turn", Tween::RotateLocal(block, {0, 0, 540}, 0.1f),
         [&](bool end) {
             return near(Rotate(block.LocalRotation(), {1, 0, 0}),
                         end ? Vector3{-1, 0, 0} : Vector3{0, -1, 0});
         }},
        {"scale", Tween::Scale(block, {3, 3, 1}, 0.1f),
         [&](bool end) {
             return block.LocalScale() == (end ? Vector3{3, 3, 1} : Vector3{2, 2, 1});
         }},
        {"a float",
         Tween::Value(
             block, [&] { return alpha; }, [&](float a) { alpha = a; }, 0, 0.1f),
         [&](bool end) { return alpha == (end ? 0 : 0.5f); }},
        {"a colour",
         Tween::Value(
             block, [&] { return color; }, [&](Color c) { color = c; }, {1, 0, 0.5f, 0}, 0.1f),
         [&](bool end) {
             return color == (end ? Color{1, 0, 0.5f, 0} : Color{0.5f, 0, 0.25f, 0.5f});
         }},
        {"out and back", Tween::MoveLocal(block, {4, 2, 0}, 0.05f).SetPingPong(),
         [&](bool end) {
             return block.LocalPosition() == (end ? Vector3{} : Vector3{4, 2, 0});
         }},
    };
    for (Case& c : cases) {
        SCOPED_TRACE(c.name);
        block.SetLocalPosition({});
        block.SetLocalRotation({});
        said.clear();
        const TweenHandle tween =
            std::move(c.tween).SetEase(Ease::Linear).OnStart(Say('s')).OnComplete(Say('e')).Start();
        RunFrames(3);
        EXPECT_TRUE(c.test(false));
        EXPECT_TRUE(tween.IsActive());
        RunFrames(3);
        EXPECT_TRUE(c.test(true));
        EXPECT_FALSE(tween.IsActive());
        RunFrames(1);
        EXPECT_EQ(said, "se");
    }
}

TEST_F(Tweens, GoRoundAsOftenAsAsked) {
    const auto start = [this](int loops) {
        return Tween::MoveLocal(block, {4, 0, 0}, 0.1f)
            .SetEase(Ease::Linear)
            .SetLoops(loops)
            .OnComplete(Say('e'))
            .Start();
    };
    start(2);
    RunFrames(9);
    EXPECT_EQ(block.LocalPosition().x, 2);
    EXPECT_EQ(said, "");
    RunFrames(3);
    EXPECT_EQ(block.LocalPosition().x, 4);
    EXPECT_EQ(said, "e");

    block.SetLocalPosition({});
    TweenHandle endless = start(0);
    RunFrames(603);
    EXPECT_EQ(block.LocalPosition().x, 2);
    endless.Kill(true);
    EXPECT_EQ(block.LocalPosition().x, 4);
    EXPECT_EQ(said, "ee");
}

TEST_F(Tweens, TakeTheirStartValueWhenTheyBegin) {
    Tween::MoveLocal(block, {4, 0, 0}, 0.1f).SetEase(Ease::Linear).Start();
    block.SetLocalPosition({2, 0, 0});
    RunFrames(3);
    EXPECT_EQ(block.LocalPosition().x, 3);

    Tween::MoveLocal(block, {5, 0, 0}, 0).OnComplete(Say('e')).Start();
    EXPECT_EQ(said, "");
    RunFrames(1);
    EXPECT_EQ(said, "e");
}

TEST_F(Tweens, OfAValueEndWithItsComponent) {
    auto& sprite = block.AddComponent<SpriteRenderer>();
    int written = 0;
    Tween::Value(
        sprite, [] { return 0.0f; }, [&written](float) { ++written; }, 1.0f, 0.1f)
        .OnComplete(Say('e'))
        .Start();
    RunFrames(2);
    EXPECT_EQ(written, 2);
    sprite.Destroy();
    RunFrames(10);
    EXPECT_EQ(written, 2);
    EXPECT_EQ(said, "");
}

TEST_F(Tweens, EndInTheWayTheyAreKilled) {
    struct Case {
        const char* name;
        std::function<void(TweenHandle)> end;
        const char* said;
        float place;
    };
    for (const Case& c : {
             Case{"where it is", [](TweenHandle t) { t.Kill(); }, "s", 2},
             Case{"at its end", [](TweenHandle t) { t.Kill(true); }, "se", 4},
             Case{"by id", [](TweenHandle t) { TweenHandle::WithId(t.Id()).Kill(); }, "s", 2},
             Case{"object deactivated: goes on", [&](TweenHandle) { block.SetActive(false); }, "se", 4},
             Case{"object back in a pool", [&](TweenHandle) { block.EndLife(); }, "s", 2},
         }) {
        SCOPED_TRACE(c.name);
        said.clear();
        block.SetActive(true);
        block.SetLocalPosition({});
        const auto hold = std::make_shared<int>();
        const TweenHandle tween = Tween::MoveLocal(block, {4, 0, 0}, 0.1f)
                                      .SetEase(Ease::Linear)
                                      .OnStart(Say('s'))
                                      .OnComplete([this, hold] { said += 'e'; })
                                      .Start();
        RunFrames(3);
        c.end(tween);
        c.end(tween);  // harmless once it has ended
        RunFrames(10);
        EXPECT_EQ(said, c.said);
        EXPECT_EQ(block.LocalPosition().x, c.place);
        EXPECT_EQ(hold.use_count(), 1);
    }
}

TEST_F(Tweens, MayBeKilledByTheirOwnCallbacks) {
    for (const bool complete : {false, true}) {
        said.clear();
        TweenHandle tween;
        tween = Tween::MoveLocal(block, {4, 0, 0}, 1)
                    .OnStart([&] { tween.Kill(complete); })
                    .OnComplete([&] {
                        tween.Kill(complete);
                        said += 'e';
                    })
                    .Start();
        Timeline timeline = Timeline::Create();
        timeline.Append(Say('1'));
        timeline.Append([&, hold = said] { timeline.Kill(complete); });
        timeline.Append(Say('2'));
        timeline.Insert(1, Say('3'));
        timeline.Play();
        RunFrames(1);
        EXPECT_EQ(said, complete ? "e123" : "1");
        EXPECT_FALSE(tween.IsActive() || timeline.IsActive());
    }
}

TEST_F(Tweens, LetGoWhoeverWaitsForThem) {
    Waiter& waiter = parent.AddComponent<Waiter>();
    EXPECT_TRUE(waiter.StartRoutine(waiter.WaitFor({})).HasEnded());
    struct Case {
        const char* name;
        std::function<void(TweenHandle)> end;
        int frames;  // until the routine goes on
    };
    for (const Case& c : {
             Case{"over", [](TweenHandle) {}, 6},
             Case{"killed", [](TweenHandle tween) { tween.Kill(); }, 1},
             Case{"without its target", [this](TweenHandle) { block.Destroy(); }, 1},
         }) {
        const TweenHandle tween = Tween::Scale(block, {}, 0.1f).Start();
        const RoutineHandle routine = waiter.StartRoutine(waiter.WaitFor(tween));
        c.end(tween);
        RunFrames(c.frames - 1);
        EXPECT_TRUE(routine.IsRunning()) << c.name;
        RunFrames(1);
        EXPECT_TRUE(routine.HasEnded()) << c.name;
    }
}

TEST_F(Tweens, StandStillWithGameTimeUnlessTheyAskNotTo) {
    const TweenHandle game = Tween::MoveLocal(block, {4, 0, 0}, 0.1f).Start();
    const TweenHandle real = Tween::Scale(block, {2, 2, 2}, 0.1f).SetRealTime().Start();
    runtime.clock.SetTimeScale(0);
    runtime.RunFor(0.5f);
    EXPECT_TRUE(game.IsActive());
    EXPECT_FALSE(real.IsActive());
    runtime.clock.SetTimeScale(1);
    runtime.RunFor(0.2f);
    EXPECT_FALSE(game.IsActive());
}

TEST_F(Tweens, ShakeAnObjectAndLeaveItAtRest) {
    Tween::Shake(block, 0.35f, 14, 65, 140, true).Start();
    float farthest = 0;
    for (int i = 0; i < 20; ++i) {
        RunFrames(1);
        farthest = std::max(farthest, Length(block.LocalPosition()));
    }
    EXPECT_GT(farthest, 5);
    EXPECT_LE(farthest, 14);
    RunFrames(1);
    EXPECT_EQ(block.LocalPosition(), (Vector3{}));
}

class Timelines : public Tweens {
  protected:
    // Falls two cells and lands, as blocks do.
    Timeline Fall() {
        Timeline fall = Timeline::Create();
        fall.Insert(0, Tween::MoveLocal(block, {0, -1, 0}, 0.1f).SetEase(Ease::Linear).OnComplete(Say('1')));
        fall.Insert(0.1f, Tween::MoveLocal(block, {0, -2, 0}, 0.1f)
                              .SetEase(Ease::Linear)
                              .OnStart(Say('s'))
                              .OnComplete(Say('2')));
        fall.Append(Say('l'));
        return fall;
    }
};

TEST_F(Timelines, PlayTheirPartsInOrderOfTime) {
    Timeline fall = Fall();
    EXPECT_TRUE(fall.IsActive());
    EXPECT_FALSE(fall.IsPlaying());
    RunFrames(3);
    EXPECT_EQ(block.LocalPosition().y, 0);

    fall.Play();
    RunFrames(9);
    EXPECT_EQ(said, "1s");
    EXPECT_FLOAT_EQ(block.LocalPosition().y, -1.5f);
    fall.Pause();
    RunFrames(9);
    fall.Play();
    RunFrames(2);
    EXPECT_EQ(said, "1s");
    RunFrames(1);
    EXPECT_EQ(said, "1s2l");
    EXPECT_EQ(block.LocalPosition().y, -2);
    EXPECT_FALSE(fall.IsActive());
}

TEST_F(Timelines, LieUnderOneEase) {
    Timeline fall = Fall();
    fall.SetEase(Ease::QuadIn);  // half of the time is a quarter of the way
    fall.Play();
    RunFrames(6);
    EXPECT_FLOAT_EQ(block.LocalPosition().y, -0.5f);
    EXPECT_EQ(said, "");
    RunFrames(6);
    EXPECT_EQ(said, "1s2l");
}

TEST_F(Timelines, FinishOrStopWhenKilled) {
    Timeline fall = Fall();
    fall.Kill(true);
    EXPECT_EQ(said, "1s2l");
    EXPECT_EQ(block.LocalPosition().y, -2);
    said.clear();

    fall = Fall();
    fall.Play();
    block.EndLife();
    RunFrames(20);
    EXPECT_EQ(said, "");
    EXPECT_FALSE(fall.IsActive());
}

TEST_F(Timelines, GoAlongAPath) {
    const Vector3 points[] = {{1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    Timeline::AlongPath(block, points, 0.1f, [this](int point) { said += std::to_string(point); });
    RunFrames(1);
    EXPECT_EQ(said, "0");
    RunFrames(8);
    EXPECT_EQ(said, "01");
    EXPECT_LT(Length(block.Position() - Vector3{1, 0.5f, 0}), 1e-5f);
    RunFrames(20);
    EXPECT_EQ(said, "0123");
}

}  // namespace
}  // namespace engine
