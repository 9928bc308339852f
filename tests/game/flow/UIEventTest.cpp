#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/flow/UIEvent.h"

namespace game {
namespace {

struct Hearer : engine::Component {
    DESCRIBE(Hearer, engine::Component)
    void OnGoods() {
        ++goods;
        if (meanwhile) meanwhile();
    }
    void OnText(const StageTextData& data) { text = data.mText; }
    int goods = 0;
    std::string text;
    engine::Callback meanwhile;
};

struct UIEventTest : testing::Test {
    Hearer& Hear(const char* name) {
        auto& hearer = engine::SceneObject::Create(name).AddComponent<Hearer>();
        UIEvent::AddEvent<EventGoodsChange, &Hearer::OnGoods>(hearer);
        return hearer;
    }
    engine::Runtime runtime;
};

TEST_F(UIEventTest, ListenersMayComeAndGoWhileTheyAreBeingTold) {
    Hearer& first = Hear("first");
    Hearer& second = Hear("second");
    Hearer& third = Hear("third");
    UIEvent::AddEvent<EventGoodsChange, &Hearer::OnGoods>(first);  // again: it still hears once
    Hearer* late = nullptr;
    first.meanwhile = [&] {
        if (!late) late = &Hear("late");
        UIEvent::RemoveEvent<EventGoodsChange, &Hearer::OnGoods>(second);
        third.Object().Destroy();
    };

    UIEvent::Invoke<EventGoodsChange>();
    EXPECT_EQ(first.goods, 1);
    EXPECT_EQ(second.goods, 0);
    EXPECT_EQ(third.goods, 0);
    EXPECT_EQ(late->goods, 0);

    first.meanwhile = {};
    runtime.RunFrame();  // the third one's memory is gone
    UIEvent::Invoke<EventGoodsChange>();
    EXPECT_EQ(late->goods, 1);
}

TEST_F(UIEventTest, BadgesTellOnlyChanges) {
    struct {
        int changes = 0;
        void OnChange() { ++changes; }
    } lobby;
    using Lobby = decltype(lobby);
    UIEvent::AddEvent<EventQuestBadge, &Lobby::OnChange>(lobby);
    for (const bool shown : {true, true, false, false}) UIEvent::SetQuestBadge(shown);
    EXPECT_EQ(lobby.changes, 2);
}

TEST_F(UIEventTest, ShowsOnlyScoresAndHitsWorthAWord) {
    Hearer& hearer = Hear("texts");
    UIEvent::AddEvent<EventStageText, &Hearer::OnText>(hearer);
    UIEvent::SendStageScore(0, {}, "#FF0000");
    UIEvent::SendStageDstory(-1, {});
    EXPECT_EQ(hearer.text, "");
    UIEvent::SendStageScore(30, {}, "#FF0000");
    EXPECT_EQ(hearer.text, "30");
    UIEvent::SendStageDstory(-3, {});
    EXPECT_EQ(hearer.text, "-3");
}

}  // namespace
}  // namespace game
