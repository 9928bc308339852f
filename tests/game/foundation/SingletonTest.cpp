#include <gtest/gtest.h>

#include "game/foundation/Manager.h"
#include "game/foundation/MonoSingleton.h"

namespace game {
namespace {

using engine::Runtime;
using engine::SceneObject;

class TestSoundManager : public MonoSingleton<TestSoundManager> {
  public:
    DESCRIBE(TestSoundManager, MonoSingleton<TestSoundManager>)

    std::string nameWhenCreated;

  protected:
    void OnCreated() override { nameWhenCreated = Object().Name(); }
};

class TestPlainManager : public Manager<TestPlainManager> {};

void LoadAnotherScene(Runtime& runtime) {
    runtime.scenes.Register("next", [] {});
    runtime.scenes.LoadScene("next");
    runtime.RunFor(0.1f);
}

TEST(MonoSingleton, IsMadeOnFirstUseAndSurvivesScenes) {
    Runtime runtime;
    EXPECT_FALSE(TestSoundManager::IsInstance());
    TestSoundManager* made = TestSoundManager::Instance();
    EXPECT_TRUE(TestSoundManager::IsInstance());
    EXPECT_EQ(made->nameWhenCreated, "_TestSoundManager");

    LoadAnotherScene(runtime);
    EXPECT_EQ(TestSoundManager::Instance(), made);
}

TEST(MonoSingleton, IsFoundInTheSceneAndKeepsItsWholeTree) {
    Runtime runtime;
    SceneObject& root = SceneObject::Create("root");
    SceneObject::Create("inactive", &root).AddComponent<TestSoundManager>();
    root.Children()[0]->SetActive(false);
    auto& placed = SceneObject::Create("placed", &root).AddComponent<TestSoundManager>();
    EXPECT_EQ(TestSoundManager::Instance(), &placed);

    LoadAnotherScene(runtime);
    EXPECT_EQ(runtime.scenes.FindObject("root"), &root);

    placed.Object().DestroyNow();
    EXPECT_TRUE(TestSoundManager::IsInstance());
    EXPECT_EQ(TestSoundManager::Instance()->Object().Name(), "_TestSoundManager");
}

TEST(MonoSingleton, WithoutItsComponentAnswersNothing) {
    Runtime runtime;
    TestSoundManager::Instance()->Destroy();
    EXPECT_EQ(TestSoundManager::Instance(), nullptr);
}

template <int kNumber>
class Polite : public MonoSingleton<Polite<kNumber>> {
  public:
    DESCRIBE(Polite, MonoSingleton<Polite<kNumber>>)

  protected:
    void OnDisabled() override { AskOther(); }
    void OnDestroyed() override { AskOther(); }

  private:
    static void AskOther() { EXPECT_NE(Polite<1 - kNumber>::Instance(), nullptr); }
};

TEST(MonoSingleton, EndsThoughTwoAskForEachOtherToTheLast) {
    Runtime runtime;
    Polite<0>::Instance();
}

TEST(MonoSingleton, CallsBackAfterADelay) {
    Runtime runtime;
    TestSoundManager& manager = *TestSoundManager::Instance();
    std::string calls;
    const auto call = [&calls](char letter) { return [&calls, letter] { calls += letter; }; };

    manager.DelayAction(0, call('a'));
    EXPECT_EQ(calls, "a");
    manager.DelayAction(0.5f, call('g'));
    manager.RealTimeDelayAction(0.5f, call('r'));
    manager.DelayAction(engine::NextFrame(), call('f'));
    manager.RealTimeDelayAction([&runtime] { return runtime.clock.RealTime() > engine::kSecond; }, call('c'));
    manager.DelayAction(0.5f, nullptr);
    EXPECT_EQ(calls, "a");

    runtime.RunFrame();
    EXPECT_EQ(calls, "af");
    runtime.clock.SetTimeScale(0);
    runtime.RunFor(2);
    EXPECT_EQ(calls, "afrc") << "game time stands still";
    runtime.clock.SetTimeScale(1);
    runtime.RunFor(1);
    EXPECT_EQ(calls, "afrcg");

    manager.DelayAction(0.5f, call('x'));
    manager.Object().SetActive(false);
    runtime.RunFor(1);
    EXPECT_EQ(calls, "afrcg") << "stopped with its object";
}

TEST(Singleton, LastsAsLongAsTheEngine) {
    for (int run = 0; run < 2; ++run) {
        Runtime runtime;
        EXPECT_FALSE(TestPlainManager::IsInstance());
        TestPlainManager& manager = TestPlainManager::Instance();
        EXPECT_EQ(&TestPlainManager::Instance(), &manager);
        EXPECT_TRUE(TestPlainManager::IsInstance());
        manager.AddListener(nullptr);
        EXPECT_FALSE(manager.ExistListener(nullptr));
    }
}

}  // namespace
}  // namespace game
