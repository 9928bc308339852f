#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/windows/widgets/UIAdjustSize.h"
#include "game/windows/widgets/UIRatioScreenStretch.h"

namespace game {
namespace {

engine::Widget& MakeWidget(engine::Vector2 size, float x) {
    auto& widget = engine::SceneObject::Create("widget").AddComponent<engine::Widget>();
    widget.size = size;
    widget.Object().SetLocalPosition({x, 0, 0});
    return widget;
}

TEST(RatioStretch, GrowsFromTheFirstSizes) {
    const engine::Runtime runtime;
    engine::SceneObject& window = engine::Template::Compile(R"({
        "name": "window",
        "UIRatioScreenStretch": {
            "mStrechWidht": ["wide"], "mAnchorLeft": ["left"], "mAnchorRight": ["right"], "mStrechBottom": ["page"],
            "mStrechScroll": ["list"], "mStrechScrollHalfBottom": ["half"] },
        "children": [
            { "name": "wide", "Widget": { "size": [1000, 300] } },
            { "name": "page", "Widget": { "size": [900.5, 800] } },
            { "name": "left", "position": [-400, 0] },
            { "name": "right", "position": [400, 0] },
            { "name": "list", "Panel": { "clips": true, "clipSize": [900, 800] } },
            { "name": "half", "Panel": { "clips": true, "clipSize": [900, 800] } } ] })",
                                                            "window")
                                      ->Create(nullptr);
    auto* stretch = window.GetComponent<UIRatioScreenStretch>();
    ASSERT_TRUE(stretch);
    const auto sizeOf = [&](const char* name) {
        return window.FindChild(name)->GetComponent<engine::Widget>()->size;
    };
    const auto shownOf = [&](const char* name) {
        return window.FindChild(name)->GetComponent<engine::Panel>()->clipSize;
    };

    stretch->PlayStrech({60, 0});
    stretch->PlayStrech({60, 0});  // the second call changes nothing more
    EXPECT_EQ(sizeOf("wide"), (engine::Vector2{1120, 300}));
    EXPECT_EQ(sizeOf("page"), (engine::Vector2{1021, 800}));
    EXPECT_EQ(window.FindChild("left")->LocalPosition().x, -460);
    EXPECT_EQ(window.FindChild("right")->LocalPosition().x, 460);

    stretch->PlayStrech({0, 100});
    EXPECT_EQ(sizeOf("wide"), (engine::Vector2{1000, 300}));
    EXPECT_EQ(shownOf("list"), (engine::Vector2{900, 1000}));
    EXPECT_EQ(shownOf("half"), (engine::Vector2{900, 900}));
    EXPECT_EQ(window.FindChild("half")->LocalPosition().y, -50);
}

TEST(AdjustSize, ShrinksAndMovesInside) {
    const engine::Runtime runtime;
    engine::Widget &target = MakeWidget({400, 200}, 0), &content = MakeWidget({500, 100}, 300);
    auto& adjust = content.Object().AddComponent<UIAdjustSize>();
    adjust.Refresh();  // without a target
    adjust.mObjTargetSize = &target.Object();
    adjust.Refresh();
    EXPECT_FLOAT_EQ(content.Object().LocalScale().x, 0.8f);
    EXPECT_NEAR(content.Object().LocalPosition().x, 0, 0.01f);

    content.size = {100, 100};
    content.Object().SetLocalPosition({300, -10, 0});
    adjust.Refresh();
    EXPECT_FLOAT_EQ(content.Object().LocalScale().x, 1);
    EXPECT_NEAR(content.Object().LocalPosition().x, 150, 0.01f);
    EXPECT_NEAR(content.Object().LocalPosition().y, -10, 0.01f);
}

}  // namespace
}  // namespace game
