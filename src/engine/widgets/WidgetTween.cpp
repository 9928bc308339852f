#include "engine/widgets/WidgetTween.h"

#include <algorithm>

#include "engine/core/Runtime.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {

// --- Time --------------------------------------------------------------------------------------------------

void WidgetTween::OnEnabled() {
    mRun = StartRoutine(Run());
}

void WidgetTween::Play(bool forward) {
    mIsForward = forward;
    SetEnabled(false);
    SetEnabled(true);
}

void WidgetTween::ResetToBeginning() {
    mFraction = mIsForward ? 0 : 1;
    SampleNow();
}

void WidgetTween::Finish() {
    mFraction = mIsForward ? 1 : 0;
    SampleNow();
    SetEnabled(false);
}

void WidgetTween::BeginAgain(float seconds) {
    duration = seconds;
    mIsForward = true;
    if (seconds <= 0) return Finish();
    ResetToBeginning();
    Play(true);
}

void WidgetTween::SampleNow() {
    Sample(curve.keys.empty() ? Evaluate(ease, mFraction) : curve.Evaluate(mFraction));
}

Routine WidgetTween::Run() {
    // A tween that has ended begins anew when its object is switched on again.
    if (mFraction == (mIsForward ? 1.0f : 0.0f)) mFraction = mIsForward ? 0 : 1;
    SampleNow();
    if (delay > 0) co_await (isRealTime ? RealSeconds(delay) : Seconds(delay));
    while (true) {
        co_await NextFrame();
        const Clock& clock = Runtime::Get().clock;
        const float seconds = isRealTime ? clock.RealFrameTime() : clock.GameFrameTime();
        const float step = duration > 0 ? seconds / duration : 1;
        mFraction = std::clamp(mFraction + (mIsForward ? step : -step), 0.0f, 1.0f);
        SampleNow();
        if (mFraction != (mIsForward ? 1.0f : 0.0f)) continue;
        if (style == TweenStyle::Once) break;
        if (style == TweenStyle::PingPong) mIsForward = !mIsForward;
        if (style == TweenStyle::Loop) mFraction = 0;
    }
    SetEnabled(false);
    onFinished.Call();
}

// --- Values ------------------------------------------------------------------------------------------------

float TweenAlpha::Current() const {
    if (const Panel* panel = Object().GetComponent<Panel>()) return panel->alpha;
    const Widget* widget = Object().GetComponent<Widget>();
    return widget ? widget->color.a : 1;
}

void TweenAlpha::Set(float value) {
    if (Panel* panel = Object().GetComponent<Panel>()) {
        panel->alpha = value;
    } else if (Widget* widget = Object().GetComponent<Widget>()) {
        widget->color.a = value;
    }
}

Vector4 TweenColor::Current() const {
    const Widget* widget = Object().GetComponent<Widget>();
    return ToVector4(widget ? widget->color : Color{});
}

void TweenColor::Set(Vector4 value) {
    if (Widget* widget = Object().GetComponent<Widget>()) widget->color = ToColor(value);
}

}  // namespace engine
