#include "engine/widgets/Button.h"
#include "engine/widgets/PanelSpring.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/WidgetTest.h"

namespace engine {
namespace {

// A list of rows of 100 in a view of 400 x 500, which shows the first five.
struct ScrollTest : WidgetTest {
    ScrollTest() {
        panel.clips = true;
        panel.clipSize = {400, 500};
    }
    void AddRows(int count) {
        for (int i = 0; i < count; ++i) {
            auto& row = Add(list, std::to_string(i), {0, 200 - 100 * static_cast<float>(i)}, {400, 90});
            row.AddComponent<Button>().onClick.Add([this, i] { clicked.push_back(i); });
        }
    }
    float Offset() const { return list.LocalPosition().y; }
    // Throws the list upwards.
    void Flick() {
        Press({0, -150});
        for (int i = 1; i <= 5; ++i) Move({0, -150 + 60 * static_cast<float>(i)});
        Release({0, 150});
    }

    SceneObject& list = SceneObject::Create("list", &window);
    Panel& panel = list.AddComponent<Panel>();
    ScrollView& view = list.AddComponent<ScrollView>();
    std::vector<int> clicked;
};

TEST_F(ScrollTest, TheContentFollowsTheFingerThenGoesOnByItself) {
    AddRows(60);
    Press({0, -100});
    Move({0, -80});
    Move({0, 0});
    const float start = Offset();
    Move({0, 100});
    EXPECT_FLOAT_EQ(Offset() - start, 100);
    EXPECT_FLOAT_EQ(panel.ClipOffset().y, -Offset()) << "the region stays where it is";
    Release({0, 100});
    const float released = Offset();
    runtime.RunFor(0.2f);
    EXPECT_GT(Offset(), released + 50);

    const float moving = Offset();
    Tap({0, 0});
    EXPECT_NEAR(Offset(), moving, 60) << "a press stops it";
    runtime.RunFor(1);
    EXPECT_TRUE(clicked.empty()) << "and clicks nothing";
    Tap({0, 0});
    EXPECT_EQ(clicked.size(), 1u);
}

TEST_F(ScrollTest, TooFarSpringsBack) {
    AddRows(8);
    bool hasStopped = false;
    view.onStoppedMoving = [&] { hasStopped = true; };
    Press({0, 100});
    for (int i = 0; i < 10; ++i) Move({0, 100 - 30 * static_cast<float>(i)});
    EXPECT_LT(Offset(), -50);
    EXPECT_GT(Offset(), -150) << "it resists";
    Release({0, -170});
    runtime.RunFor(2);
    EXPECT_NEAR(Offset(), 5, 0.5f) << "the first row ends at the upper edge";
    EXPECT_TRUE(hasStopped);

    for (int i = 0; i < 4; ++i) Flick();
    runtime.RunFor(3);
    EXPECT_NEAR(Offset(), 295, 0.5f) << "and the last one at the lower edge";
    EXPECT_TRUE(clicked.empty());
}

TEST_F(ScrollTest, ShortContentRestsAtTheTop) {
    AddRows(2);
    Flick();
    runtime.RunFor(2);
    EXPECT_NEAR(Offset(), 5, 0.5f);
}

TEST_F(ScrollTest, TheBarShowsAndSetsWhatIsSeen) {
    AddRows(10);
    SceneObject& track = Add(window, "track", {300, 0}, {40, 500});
    SceneObject& thumb = Add(track, "thumb", {}, {40, 500});
    auto& bar = track.AddComponent<ScrollBar>();
    bar.isVertical = bar.isInverted = true;
    bar.filling = thumb.GetComponent<Widget>();
    view.verticalBar = &bar;
    view.SetDragAmount({0, 0.5f});
    EXPECT_NEAR(bar.value, 0.5f, 0.01f);
    EXPECT_NEAR(bar.barSize, 0.5f, 0.01f);
    view.ResetPosition();
    EXPECT_NEAR(bar.value, 0, 0.01f);
}

// A second finger may go on dragging, or the list may be hidden meanwhile.
TEST_F(ScrollTest, ComesBackWhateverEndedTheThrow) {
    AddRows(20);
    const auto isInside = [&] { return Offset() > 4 && Offset() < 1496; };
    using Kind = InputEvent::Kind;
    Finger(Kind::TouchDown, {0, -100}, 1);
    Finger(Kind::TouchDown, {0, 100}, 2);
    Finger(Kind::TouchMove, {0, -200}, 2);
    Finger(Kind::TouchUp, {0, -100}, 1);
    runtime.RunFor(1);
    for (int i = 0; i < 10; ++i) Finger(Kind::TouchMove, {0, -200 - 60 * static_cast<float>(i)}, 2);
    EXPECT_FALSE(isInside()) << "the other finger still drags it";
    Finger(Kind::TouchUp, {0, -800}, 2);
    runtime.RunFor(2);
    EXPECT_TRUE(isInside()) << Offset();

    for (SceneObject* away : {&list, &window}) {
        Press({0, 100});
        for (int i = 0; i < 10; ++i) Move({0, 100 - 60 * static_cast<float>(i)});
        away->SetActive(false);
        runtime.RunFrame();
        away->SetActive(true);
        Release({0, -500});
        runtime.RunFor(2);
        EXPECT_TRUE(isInside()) << Offset();
    }
}

}  // namespace
}  // namespace engine
