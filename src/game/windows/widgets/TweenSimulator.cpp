#include "game/windows/widgets/TweenSimulator.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<TweenSimulatorData, TweenSimulator> kClasses;

}  // namespace

void TweenSimulatorData::Play() {
    for (const engine::Ref<engine::WidgetTween>& tween : std::vector(mTweener)) {
        if (!tween) continue;
        tween->ResetToBeginning();
        mReversePlay ? tween->PlayReverse() : tween->PlayForward();
    }
}

void TweenSimulator::TweenPlay(int index) {
    const auto group = static_cast<std::size_t>(index);
    if (index >= 0 && group < mTweenSquence.size()) mTweenSquence[group].Play();
}

}  // namespace game
