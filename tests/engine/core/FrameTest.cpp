#include <gtest/gtest.h>

#include <string>
#include <thread>
#include <vector>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"

namespace engine {
namespace {

using Steps = std::vector<std::string>;

Steps steps;

class Actor : public Component {
  public:
    DESCRIBE(Actor, Component)

    void OnFixedStep() override { steps.push_back("fixed step"); }
    void OnUpdate() override { steps.push_back("update"); }
    void OnLateUpdate() override { steps.push_back("late update"); }

    Routine Follow() {
        while (true) {
            co_await NextFixedStep();
            steps.push_back("wait for a fixed step");
        }
    }
    Routine Wait() {
        co_await Seconds(0.1f);
        steps.push_back("wait");
        co_await EndOfFrame();
        steps.push_back("end of frame");
    }
    void Call() { steps.push_back("timed call"); }
};

class Newcomer : public Component {
  public:
    DESCRIBE(Newcomer, Component)

    void OnFirstFrame() override { steps.push_back(Object().Name() + ": first frame"); }
    void OnUpdate() override { steps.push_back(Object().Name() + ": update"); }
    void OnLateUpdate() override { steps.push_back(Object().Name() + ": late update"); }
    void OnDestroyed() override { steps.push_back(Object().Name() + ": destroyed"); }
};

class Rooms : public FrameSystem {
  public:
    void RunStep(FrameStep step) override {
        constexpr const char* kNames[] = {"platform",  "widget events", "tweens",
                                          "animators", "layout",        "drawing"};
        steps.push_back(kNames[static_cast<int>(step)]);
    }
};

TEST(Frame, RunsItsStepsInOrder) {
    Runtime runtime;
    Rooms rooms;
    runtime.AddSystem(rooms, {FrameStep::Platform, FrameStep::WidgetEvents, FrameStep::Animators,
                              FrameStep::Layout, FrameStep::Drawing});
    SceneObject& object = SceneObject::Create("actor");
    Actor& actor = object.AddComponent<Actor>();
    SceneObject& late = SceneObject::Create("late");
    late.SetActive(false);
    late.AddComponent<Newcomer>();

    actor.StartRoutine(actor.Follow());
    actor.StartRoutine(actor.Wait());
    actor.Invoke<&Actor::Call>(0.1f);
    Tween::Scale(object, {2, 2, 2}, 0.1f)
        .OnComplete([&late] {
            steps.push_back("tween");
            late.SetActive(true);
            late.Destroy();
            SceneObject::Create("later").AddComponent<Newcomer>();
        })
        .Start();
    for (int i = 0; i < 5; ++i) runtime.RunFrame();

    // In this frame everything happens at once.
    SceneObject::Create("new").AddComponent<Newcomer>();
    runtime.mainThread.Post([] { steps.push_back("main-thread queue"); });
    steps.clear();
    runtime.RunFrame();
    EXPECT_EQ(steps, (Steps{
                         "platform",
                         "main-thread queue",
                         "widget events",
                         "new: first frame",
                         "fixed step",
                         "wait for a fixed step",
                         "update",
                         "new: update",
                         "tween",
                         "wait",
                         "timed call",
                         "later: first frame",
                         "animators",
                         "late update",
                         "new: late update",
                         "later: late update",
                         "layout",
                         "drawing",
                         "end of frame",
                         "late: destroyed",
                     }));

    steps.clear();
    runtime.RunFrame();
    EXPECT_EQ(steps, (Steps{
                         "platform",
                         "widget events",
                         "update",
                         "new: update",
                         "later: update",
                         "animators",
                         "late update",
                         "new: late update",
                         "later: late update",
                         "layout",
                         "drawing",
                     }));
}

class Ordered : public Newcomer {
  public:
    DESCRIBE(Ordered, Newcomer)

  protected:
    int UpdateOrder() const override { return Object().Name() == "scene manager" ? -1 : 0; }
};

TEST(Frame, UpdatesByDeclaredOrderThenByCreation) {
    Runtime runtime;
    for (const char* name : {"first", "scene manager", "second"}) {
        SceneObject::Create(name).AddComponent<Ordered>();
        runtime.RunFrame();
    }
    steps.clear();
    runtime.RunFrame();
    EXPECT_EQ(steps, (Steps{"scene manager: update", "first: update", "second: update",
                            "scene manager: late update", "first: late update", "second: late update"}));
}

TEST(Frame, RunsWhatOtherThreadsPostInOrderOfArrival) {
    Runtime runtime;
    steps.clear();
    std::thread([&runtime] {
        for (const char* answer : {"a", "b", "c"}) {
            runtime.mainThread.Post([answer] { steps.emplace_back(answer); });
        }
    }).join();
    runtime.mainThread.Post([&runtime] {
        steps.emplace_back("d");
        runtime.mainThread.Post([] { steps.emplace_back("in the next frame"); });
    });
    runtime.RunFrame();
    EXPECT_EQ(steps, (Steps{"a", "b", "c", "d"}));
    runtime.RunFrame();
    EXPECT_EQ(steps.back(), "in the next frame");
}

}  // namespace
}  // namespace engine
