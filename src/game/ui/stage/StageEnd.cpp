#include "game/ui/stage/StageEnd.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"
#include "engine/platform/Input.h"
#include "engine/render/SpriteRenderer.h"

namespace game {
namespace {

const engine::DescribedClasses<StageEnd> kClass;

constexpr float kDimmed = 0.62f;
constexpr float kOpenSeconds = 0.28f;
constexpr float kStarSeconds = 0.3f;

}  // namespace

engine::Routine StageEnd::Show(int stars) {
    if (mOn && stars > 0) {
        mOn->sprite = engine::SpriteSource::Get().FindSprite("sign-forward");
        mOn->Object().SetLocalEuler({0, 0, -90});  // drawn pointing up
    } else if (mOn) {
        mOn->sprite = engine::SpriteSource::Get().FindSprite("icon-again");
        mOn->Object().SetLocalScale({0.45f, 0.45f, 1});
    }
    Open();
    co_await engine::RealSeconds(kOpenSeconds);
    for (int i = 0; mStars && i < stars; ++i) {
        const auto found = mStars->GetComponentsInChildren<engine::SpriteRenderer>();
        if (i < static_cast<int>(found.size())) WinStar(*found[static_cast<std::size_t>(i)]);
        co_await engine::RealSeconds(kStarSeconds);
    }
    co_await engine::Until([] { return engine::Input::Get().IsPointerReleased(); });
}

void StageEnd::Open() {
    if (auto* dimming = Object().GetComponent<engine::SpriteRenderer>()) {
        const auto alpha = [dimming] { return dimming->color.a; };
        engine::Tween::Value(
            Object(), alpha, [dimming](float a) { dimming->color.a = a; }, kDimmed, 0.2f)
            .SetEase(engine::Ease::Linear)
            .Start();
    }
    if (!mPanel) return;
    mPanel->SetLocalScale({0.8f, 0.8f, 1});
    engine::Tween::Scale(*mPanel, {1, 1, 1}, kOpenSeconds).SetEase(engine::Ease::BackOut).Start();
}

void StageEnd::WinStar(engine::SpriteRenderer& star) {
    star.sprite = engine::SpriteSource::Get().FindSprite("star");
    const engine::Vector3 size = star.Object().LocalScale();
    star.Object().SetLocalScale(size * 2.2f);
    engine::Tween::Scale(star.Object(), size, kStarSeconds).SetEase(engine::Ease::CubicIn).Start();
}

}  // namespace game
