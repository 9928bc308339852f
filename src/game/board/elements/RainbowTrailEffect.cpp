#include "game/board/elements/RainbowTrailEffect.h"

#include "engine/core/DescribeClasses.h"
#include "engine/motion/Tween.h"
#include "engine/render/TrailRenderer.h"
#include "game/content/ObjectPool.h"

namespace game {
namespace {

constexpr float kFadeSeconds = 0.2f;

const engine::DescribedClasses<RainbowTrailEffect> kClasses;

engine::Vector3 ToXY(engine::Vector3 position) {
    return {position.x, position.y, 0};
}

}  // namespace

void RainbowTrailEffect::Move(engine::Vector3 destPosition) {
    Object().SetLocalPosition(ToXY(Object().LocalPosition()));
    for (auto* trail : Object().GetComponentsInChildren<engine::TrailRenderer>(true)) trail->Clear();
    engine::Tween::MoveLocal(Object(), ToXY(destPosition), mDuration).SetEase(engine::Ease::Linear).Start();
    CancelAllInvokes();
    Invoke<&RainbowTrailEffect::OnSelfKillPool>(mDuration + kFadeSeconds);
}

void RainbowTrailEffect::OnSelfKillPool() {
    ReturnOrDestroy(&Object());
}

}  // namespace game
