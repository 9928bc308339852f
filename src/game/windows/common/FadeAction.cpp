#include "game/windows/common/FadeAction.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

const engine::DescribedClasses<FadeAction> kClass;

}  // namespace

bool FadeAction::Play(const UIWindowFadeData& data) {
    if (mIsPlaying) return false;
    mIsPlaying = true;
    mFadeInCallBack = std::move(data.mFadeInCallBack);
    mFadeOutCallBack = std::move(data.mFadeOutCallBack);
    const Times times{data.mDuration, data.mStartDelay, data.mDelayTillEnd,
                      data.mFadeActionType == Fade::InOut};
    mFading = StartRoutine(data.mFadeActionType == Fade::In ? Uncover(times) : Cover(times, 0, 1));
    return true;
}

void FadeAction::StopOutFade(float time, engine::Callback callback) {
    mFading.Stop();
    mIsPlaying = true;
    mFadeOutCallBack = std::move(callback);
    mFading = StartRoutine(Cover({time, 0, 0, false}, mSpriteFade ? mSpriteFade->color.a : 0, 0));
}

// Code that waits for the end of the fade must not wait for ever.
void FadeAction::OnDisabled() {
    mFading.Stop();
    End();
}

void FadeAction::End() {
    mIsPlaying = false;
    mState = Fade::None;
}

engine::Routine FadeAction::Cover(Times times, float from, float to) {
    mState = Fade::Out;
    co_await FadeAlpha(times, from, to);
    if (!times.uncoversThen) {
        mIsPlaying = false;
        RunOnce(mFadeOutCallBack);
        co_return;
    }
    RunOnce(mFadeOutCallBack);
    co_await engine::Seconds(times.delayTillEnd);
    times.startDelay = 0;
    co_await Uncover(times);
}

engine::Routine FadeAction::Uncover(Times times) {
    mState = Fade::In;
    co_await FadeAlpha(times, 1, 0);
    End();
    RunOnce(mFadeInCallBack);
}

engine::Routine FadeAction::FadeAlpha(Times times, float from, float to) {
    SetAlpha(from);
    if (times.startDelay > 0) co_await engine::RealSeconds(times.startDelay);
    const engine::Clock& clock = engine::Runtime::Get().clock;
    const engine::Nanoseconds start = clock.RealTime();
    for (float passed = 0; passed < times.duration; passed = engine::ToSeconds(clock.RealTime() - start)) {
        SetAlpha(from + (to - from) * passed / times.duration);
        co_await engine::NextFrame();
    }
    SetAlpha(to);
}

void FadeAction::SetAlpha(float alpha) {
    mSpriteFade->color.a = alpha;
}

}  // namespace game
