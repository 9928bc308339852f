#include "engine/assets/Template.h"
#include "engine/render/Light.h"
#include "engine/widgets/WidgetTest.h"
#include "game/flow/UIEvent.h"
#include "game/media/MaterialMoveUV.h"
#include "game/media/TexturesUtils.h"
#include "game/net/GameAccountManager.h"
#include "game/ui/goods/UICustomBadgeButton.h"
#include "game/windows/widgets/TweenLabelEffectColor.h"
#include "game/windows/widgets/TweenSimulator.h"
#include "game/windows/widgets/UIDragScrollViewCustom.h"
#include "game/windows/widgets/UIListView.h"
#include "game/windows/widgets/UIMoveDirect.h"
#include "game/windows/widgets/UISpriteBurn.h"
#include "game/windows/widgets/UIThemeWindowGlow.h"

namespace game {
namespace {

using engine::InputEvent;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

struct GameWidgets : engine::WidgetTest {};

// --- A town of 2000 x 3000 behind a view of 1000 x 1600.
struct Town : engine::WidgetTest {
    Town() {
        auto& panel = view.AddComponent<engine::Panel>();
        panel.clips = true;
        panel.clipSize = {1000, 1600};
        Add(town, "ground", {}, {2000, 3000});
        Add(view, "touch", {}, {2000, 3000});
        drag.scrollView = &scroll;
        drag.mScaleRoot = &town;
        drag.mMinScale = 0.5f;
        drag.mPinchMultiplier = 0.01f;
        scroll.movement = engine::ScrollMovement::Unrestricted;
        runtime.RunFrame();
    }
    Vector3 Middle() { return town.ToLocal(scroll.GetPanel().WorldCenter()); }

    SceneObject& view = SceneObject::Create("view", &window);
    SceneObject& town = SceneObject::Create("town", &view);
    engine::ScrollView& scroll = view.AddComponent<engine::ScrollView>();
    UIDragScrollViewCustom& drag = window.AddComponent<UIDragScrollViewCustom>();
};

TEST_F(Town, ZoomsAroundTheMiddle) {
    scroll.MoveRelative({-300, 250});
    const Vector3 before = Middle();
    drag.ZoomScale(1.2f, {}, 0);
    EXPECT_FLOAT_EQ(drag.CurScale(), 1.2f);
    EXPECT_NEAR(Middle().x, before.x, 1);
    EXPECT_NEAR(Middle().y, before.y, 1);

    bool isDone = false;
    drag.ZoomScale(
        9, [&isDone] { isDone = true; }, 0);
    EXPECT_TRUE(isDone);
    EXPECT_FLOAT_EQ(drag.CurScale(), drag.mMaxScale);
    drag.ZoomMinScale();
    EXPECT_TRUE(drag.CurScale() == 0.5f && !drag.IsScaleLow());

    drag.mScaleRoot = nullptr;
    isDone = false;
    drag.ZoomScale(
        1, [&isDone] { isDone = true; }, 3);
    EXPECT_TRUE(isDone);
}

TEST_F(Town, ZoomsWithTwoFingersOnceAFrame) {
    using Kind = InputEvent::Kind;
    Finger(Kind::TouchDown, {-100, 0}, 1);
    Finger(Kind::TouchDown, {100, 0}, 2);
    engine::Input::Get().Handle({Kind::TouchMove, Pixel({-110, 0}), 1});
    Finger(Kind::TouchMove, {110, 0}, 2);
    EXPECT_TRUE(drag.CheckZoom());
    EXPECT_TRUE(drag.CheckZoom());
    EXPECT_FLOAT_EQ(drag.CurScale(), 1.2f);
}

// --- Buttons

TEST_F(GameWidgets, ABadgeButtonKnowsWhetherItCanBeUsed) {
    SceneObject& object = Add(window, "mail", {}, {200, 200});
    object.SetActive(false);
    auto& button = object.AddComponent<UICustomBadgeButton>();
    button.mAlarmBadge = &Add(object, "alarm", {}, {40, 40});
    button.mOfflineBadge = &Add(object, "offline", {}, {40, 40});
    int clicks = 0;
    button.onClick.Add([&clicks] { ++clicks; });
    GameAccountManager::Instance().SetAccount(7);
    object.SetActive(true);
    const auto shown = [&] {
        return std::pair(button.mAlarmBadge->IsActive(), button.mOfflineBadge->IsActive());
    };

    button.SetAlarm(true);
    EXPECT_EQ(shown(), std::pair(true, false));
    Tap({});
    EXPECT_EQ(clicks, 1);
    UIEvent::Invoke<EventInternet>(InternetData{true});
    EXPECT_EQ(shown(), std::pair(true, false));
    UIEvent::Invoke<EventInternet>(InternetData{false});
    EXPECT_EQ(shown(), std::pair(false, true));
    Tap({});
    EXPECT_EQ(clicks, 1);  // the offer to sign in takes its place
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(shown(), std::pair(true, false));
}

// --- What moves

TEST_F(GameWidgets, AGlowGoesToAndFro) {
    SceneObject& frame = Add(window, "frame", {}, {140, 20});
    const auto addGlow = [&]() -> UIThemeWindowGlow& {
        SceneObject& holder = SceneObject::Create("glows", &window);
        holder.SetActive(false);
        auto& glow = holder.AddComponent<UIThemeWindowGlow>();
        glow.mWindowGlow = &Add(holder, "glow", {}, {40, 20});
        glow.mWindowGlowBG = frame.GetComponent<engine::Widget>();
        // The copy has all its fields before its hooks run, as if it came from a template.
        SceneObject& copy = engine::CopyObject(holder, &window);
        copy.SetName("glows");
        copy.SetActive(true);
        return *copy.GetComponent<UIThemeWindowGlow>();
    };
    UIThemeWindowGlow& glow = addGlow();
    ASSERT_EQ(glow.GlowMoveLimit(), 100);
    const struct { float step, place, dir; } cases[] = {{30, 80, -1}, {230, 80, -1}, {130, 20, 1}};
    for (const auto& [step, place, dir] : cases) {
        glow.CurInfo() = {glow.GlowStartPos() + Vector3{90, 0, 0}, 1, -1};
        glow.Move(step);
        EXPECT_FLOAT_EQ(glow.CurInfo().curPos.x - glow.GlowStartPos().x, place) << step;
        EXPECT_EQ(glow.CurInfo().dir, dir) << step;
    }

    UIThemeWindowGlow& second = addGlow();
    glow.CurInfo() = {glow.GlowStartPos(), 1, -1};
    glow.UpdateGlow(10);
    second.UpdateGlow(10);
    EXPECT_FLOAT_EQ(second.mWindowGlow->LocalPosition().x, glow.GlowStartPos().x + 10);

    frame.GetComponent<engine::Widget>()->size.x = 40;  // as wide as the glow
    addGlow().Move(10);
}

TEST_F(GameWidgets, FliesInABowToItsGoal) {
    SceneObject& icon = Add(window, "icon", {}, {40, 40});
    icon.SetActive(false);
    auto& mover = icon.AddComponent<UIMoveDirect>();
    mover.mCurveWay = UIMoveDirect::CurveWay::Right;
    mover.mAniCurve.keys = {{0, 0, 0, 0}, {0.5f, 1, 0, 0}, {1, 0, 0, 0}};
    int arrivals = 0;
    SceneObject& goal = Add(window, "goal", {0, 400}, {40, 40});
    mover.StartDirect(&window, &goal, [&arrivals] { ++arrivals; });
    runtime.RunFor(0.5f);
    EXPECT_NEAR(icon.LocalPosition().y, 210, 15);
    EXPECT_GE(icon.LocalPosition().x, 19);
    EXPECT_EQ(arrivals, 0);
    runtime.RunFor(0.6f);
    EXPECT_FALSE(icon.IsActive());
    EXPECT_EQ(arrivals, 1);
    EXPECT_NEAR(icon.LocalPosition().y, 420, 0.01f);
}

TEST_F(GameWidgets, TweensPlayInGroups) {
    SceneObject& object = Add(window, "lamp", {}, {40, 40});
    auto& light = object.AddComponent<engine::Light>();
    auto& toBlack = object.AddComponent<TweenLabelEffectColor>();
    toBlack.SetEnabled(false);
    toBlack.to = {0, 0, 0, 1};
    auto& simulator = object.AddComponent<TweenSimulator>();
    simulator.mTweenSquence = {{false, {&toBlack}}, {true, {&toBlack}}};
    simulator.TweenPlay(7);
    simulator.TweenPlay(0);
    runtime.RunFor(1);
    EXPECT_FALSE(light.IsEnabled());
    simulator.TweenPlay(1);
    runtime.RunFor(1);
    EXPECT_TRUE(light.IsEnabled() && light.color.r == 1);

    auto& picture = object.AddComponent<UISpriteBurn>();
    EXPECT_EQ(picture.GetMaterial(), nullptr);
    TweenBurn::Begin(object, 0, 2.5f);
    EXPECT_FLOAT_EQ(picture.GetMaterial()->GetFloat(engine::PropertyId("_Intensity")), 0.5f);
}

// --- Textures

TEST(Textures, AreMerged) {
    const engine::Texture below(engine::Image::Filled(8, 8, 0xff0000ff));
    const engine::Texture above(engine::Image::Filled(4, 2, 0x0000ff80));
    const engine::TextureRef merged = TexturesUtils::MergeTextures(&below, &above, 6, 1);
    ASSERT_TRUE(merged);
    int changed = 0;
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x) {
            const bool isInside = x >= 6 && y >= 5 && y <= 6;  // from the top
            const std::uint8_t* pixel = merged->Pixels().At(x, y);
            EXPECT_EQ(pixel[2], isInside ? 128 : 0) << x << " " << y;
            changed += pixel[0] != 255;
        }
    }
    EXPECT_EQ(changed, 4);
    EXPECT_FALSE(TexturesUtils::MergeTextures(&below, nullptr, 0, 0));
}

}  // namespace
}  // namespace game
