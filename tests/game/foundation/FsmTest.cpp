#include <gtest/gtest.h>

#include <string>

#include "game/foundation/Fsm.h"
#include "game/foundation/ListenerList.h"

namespace game {
namespace {

struct TestState : FsmState {
    TestState(std::string& callLog, std::string stateName) : log(callLog), name(std::move(stateName)) {}
    bool OnEnter() override {
        log += name + "+ ";
        return FsmState::OnEnter();
    }
    bool OnExit() override {
        log += name + "- ";
        return FsmState::OnExit();
    }
    bool Update() override {
        log += name + " ";
        return true;
    }
    std::string& log;
    std::string name;
};

TEST(FsmState, IsEnteredOnceUntilLeft) {
    FsmState state;
    EXPECT_FALSE(state.OnExit());
    EXPECT_TRUE(state.OnEnter());
    EXPECT_FALSE(state.OnEnter());
    EXPECT_TRUE(state.IsEnter());
    EXPECT_TRUE(state.OnExit());
    EXPECT_TRUE(state.OnEnter());

    state.OnOverride();
    EXPECT_TRUE(state.isSuspended);
    state.OnResume();
    EXPECT_FALSE(state.isSuspended);
    state.OnPause();
    EXPECT_TRUE(state.isSuspended);
}

TEST(Fsm, ChangesInTheLateStepOnly) {
    std::string log;
    const auto a = std::make_shared<TestState>(log, "a"), b = std::make_shared<TestState>(log, "b"),
               c = std::make_shared<TestState>(log, "c");
    EXPECT_EQ(a->GetRTTI(), typeid(TestState));
    Fsm fsm;
    const auto runFrame = [&fsm] {
        fsm.Update();
        fsm.LateUpdate();
    };
    EXPECT_TRUE(fsm.IsNullState());
    fsm.ChangeState(a);
    runFrame();
    runFrame();
    EXPECT_EQ(log, "a+ a ");

    b->OnEnter();  // entering it again fails, but it runs
    log.clear();
    fsm.ChangeState(c);
    fsm.ChangeState(b);
    EXPECT_TRUE(fsm.ExitState());
    fsm.OnApplicationPaused();
    EXPECT_FALSE(a->isSuspended);
    runFrame();
    runFrame();
    EXPECT_EQ(log, "a- b+ b ");
    fsm.OnApplicationPaused();
    EXPECT_TRUE(b->isSuspended);

    fsm.ChangeState(nullptr);
    EXPECT_FALSE(fsm.IsNullState());
    runFrame();
    EXPECT_TRUE(fsm.IsNullState());
    EXPECT_EQ(log, "a- b+ b b- ");
}

TEST(ListenerList, IsWalkedInASnapshot) {
    struct Listener : IListener {
        bool WasDestroyed() const override { return false; }
    } a, b, c;
    ListenerList list(1);
    list.AddListener(&a);
    list.AddListener(&b);
    const ListenerList::Snapshot before = list.GetElementArray();
    list.AddListener(&a);
    list.AddListenerToFront(&b);
    EXPECT_EQ(list.GetElementArray(), before) << "nothing has changed";

    list.AddListenerToFront(&c);
    list.RemoveListener(&a);
    EXPECT_EQ(*before, (std::vector<IListener*>{&a, &b}));
    EXPECT_EQ(*list.GetElementArray(), (std::vector<IListener*>{&c, &b}));
    EXPECT_EQ(list.Length(), 2u);
    list.Destroy();
    EXPECT_FALSE(list.Contains(&b));
}

}  // namespace
}  // namespace game
