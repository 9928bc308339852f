#include "game/windows/widgets/TweenSimulator.h"

#include "engine/core/DescribeClasses.h"
#include "game/foundation/ArrayExtensions.h"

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
    if (IsInOfRange(mTweenSquence, index)) mTweenSquence[index].Play();
}

}  // namespace game
