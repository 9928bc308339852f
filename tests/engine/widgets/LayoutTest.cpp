#include "engine/widgets/Anchor.h"
#include "engine/widgets/Table.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/WidgetTest.h"
#include "engine/widgets/WidgetTween.h"

namespace engine {
namespace {

struct LayoutTest : WidgetTest {};

TEST_F(LayoutTest, TablesFollowTheirChildren) {
    SceneObject& outer = SceneObject::Create("outer", &window);
    outer.AddComponent<Table>().gap = {0, 10};
    SceneObject& inner = SceneObject::Create("inner", &outer);
    inner.AddComponent<Table>().columns = 0;
    SceneObject& a = Add(inner, "a", {}, {100, 50});
    SceneObject& b = Add(inner, "b", {}, {60, 80});
    SceneObject& c = Add(outer, "c", {}, {300, 20});
    runtime.RunFrame();
    EXPECT_EQ(a.LocalPosition().x, -30);
    EXPECT_EQ(b.LocalPosition().x, 50);
    EXPECT_EQ(inner.LocalPosition().y, 15);
    EXPECT_EQ(c.LocalPosition().y, -45);

    b.SetActive(false);
    a.SetLocalScale({0.9f, 0.9f, 1});
    runtime.RunFrame();
    EXPECT_EQ(a.LocalPosition().x, 0);
    EXPECT_EQ(c.LocalPosition().y, -30);
    c.SetLocalPosition({7, 7, 0});
    runtime.RunFrame();
    EXPECT_EQ(c.LocalPosition().x, 7) << "nothing changed its size, so an animation may move it";
}

TEST_F(LayoutTest, AnchorsPlaceAndSize) {
    SceneObject& frame = Add(window, "frame", {100, 0}, {600, 400});
    SceneObject& title = Add(window, "title", {5, 0}, {100, 80});
    auto& anchor = title.AddComponent<Anchor>();
    anchor.target = &frame;
    anchor.left = {0, 20};
    anchor.right = {1, -20};
    anchor.top = {1, -10};
    SceneObject& corner = Add(window, "corner", {}, {100, 100});
    auto& toScreen = corner.AddComponent<Anchor>();
    toScreen.right = {1, 0};
    toScreen.top = {1, 0};
    runtime.RunFrame();
    EXPECT_EQ(title.GetComponent<Widget>()->size, (Vector2{560, 80}));
    EXPECT_EQ(title.LocalPosition(), (Vector3{100, 150, 0}));
    EXPECT_NEAR(corner.LocalPosition().y, 910, 0.01f);

    screen.Resize({1080, 2340});
    frame.SetLocalPosition({});
    runtime.RunFrame();
    EXPECT_EQ(title.LocalPosition().x, 100) << "once is once";
    EXPECT_NEAR(corner.LocalPosition().y, 1020, 0.01f) << "below the notch";
    EXPECT_NEAR(corner.LocalPosition().x, 490, 0.01f);
}

TEST_F(LayoutTest, OneToggleOfAGroupIsOn) {
    std::string heard;
    std::vector<Toggle*> tabs;
    for (int i = 0; i < 3; ++i) {
        auto& tab = Add(window, std::to_string(i), {static_cast<float>(i * 200 - 200), 0}, {180, 100})
                        .AddComponent<Toggle>();
        tab.group = 1;
        tab.onChange.Add([&heard] {
            heard += Toggle::Current()->Object().Name() + (Toggle::Current()->isOn ? "+" : "-");
        });
        tabs.push_back(&tab);
    }
    Tap({-200, 0});
    Tap({0, 0});
    Tap({0, 0});
    EXPECT_EQ(heard, "0+0-1+");
    tabs[2]->Set(true, true);
    EXPECT_EQ(heard, "0+0-1+") << "silently";
    EXPECT_FALSE(tabs[1]->isOn);
}

TEST_F(LayoutTest, TweensRunWhileTheGameStandsStill) {
    runtime.clock.SetTimeScale(0);
    SceneObject& object = Add(window, "x", {}, {10, 10});
    int finished = 0;
    auto& tween = TweenPosition::Begin(object, 0.5f, {100, 0, 0});
    tween.onFinished.Add([&] { ++finished; });
    runtime.RunFor(0.25f);
    EXPECT_NEAR(object.LocalPosition().x, 50, 4);
    runtime.RunFor(0.3f);
    EXPECT_EQ(object.LocalPosition().x, 100);
    tween.PlayReverse();
    runtime.RunFor(0.6f);
    EXPECT_EQ(object.LocalPosition().x, 0);
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(&TweenPosition::Begin(object, 0, {7, 0, 0}), &tween);
    EXPECT_EQ(object.LocalPosition().x, 7);
}

}  // namespace
}  // namespace engine
