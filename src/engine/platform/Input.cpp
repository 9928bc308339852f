#include "engine/platform/Input.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "engine/platform/Window.h"

namespace engine {
namespace {

bool IsHeld(const Touch& touch) {
    return touch.phase != Touch::Phase::Ended && touch.phase != Touch::Phase::Canceled;
}

}  // namespace

Input* Input::sCurrent = nullptr;

Input& Input::Get() {
    if (!sCurrent) Runtime::Get().AddSystem(std::make_unique<Input>(), {FrameStep::Platform});
    return *sCurrent;
}

Input::Input() {
    sCurrent = this;
}

Input::~Input() {
    sCurrent = nullptr;
}

void Input::Handle(const InputEvent& event) {
    mEvents.push_back(event);
}

Nanoseconds Input::NextDue() const {
    const bool isQuiet = mEvents.empty() && !mHasNews && mTouches.empty() && !IsPointerHeld();
    return isQuiet ? kNever : Runtime::Get().clock.RealTime();
}

void Input::RunStep(FrameStep) {
    if (mHasNews) ForgetLastFrame();
    if (Window::Exists()) Window::Get().ReadEvents(*this);
    // A quick tap or stroke may come within a single frame. So that nobody misses a part of it, a press is
    // seen where it happened, and a movement before the release: what comes after that waits for the next
    // frame.
    while (!mEvents.empty() && Apply(mEvents.front())) mEvents.pop_front();
}

void Input::ForgetLastFrame() {
    mHasNews = false;
    std::erase_if(mTouches, std::not_fn(IsHeld));
    for (Touch& touch : mTouches) {
        touch.phase = Touch::Phase::Stationary;
        touch.movement = {};
    }
    for (Button& button : mButtons) button.isPressed = button.isReleased = false;
    mKeys.fill(false);
    mWheel = 0;
    mHasDragged = false;
}

// False: it has to wait.
bool Input::Apply(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::TouchDown:
        case InputEvent::Kind::TouchMove:
        case InputEvent::Kind::TouchUp:
        case InputEvent::Kind::TouchCancel:
            mIsTouchSupported = true;
            if (!ApplyTouch(event)) return false;
            break;
        case InputEvent::Kind::MouseDown:
        case InputEvent::Kind::MouseUp:
            if (mPointerFinger && event.button == MouseButton::Left) break;
            if (mHasDragged || !ApplyButton(event.button, event.kind == InputEvent::Kind::MouseDown))
                return false;
            mPosition = event.position;
            break;
        case InputEvent::Kind::MouseMove:
            if (mPointerFinger) break;
            if (IsPointerPressed()) return false;
            mHasDragged = IsPointerHeld();
            mPosition = event.position;
            break;
        case InputEvent::Kind::Wheel: mWheel += event.wheel; break;
        case InputEvent::Kind::KeyDown: mKeys[static_cast<std::size_t>(event.key)] = true; break;
    }
    mHasNews = true;
    return true;
}

bool Input::ApplyTouch(const InputEvent& event) {
    const auto touch = std::ranges::find(mTouches, event.finger, &Touch::finger);
    const bool isKnown = touch != mTouches.end();
    const bool isPointer = event.finger == mPointerFinger;

    if (event.kind == InputEvent::Kind::TouchDown) {
        if (isKnown) {
            // Nobody told of its end, so it ends now.
            if (IsHeld(*touch)) Apply({InputEvent::Kind::TouchCancel, touch->position, touch->finger});
            return false;
        }
        if (std::ranges::none_of(mTouches, IsHeld) && !IsPointerHeld()) {
            if (!ApplyButton(MouseButton::Left, true)) return false;
            mPointerFinger = event.finger;
            mPosition = event.position;
        }
        mTouches.push_back({event.finger, Touch::Phase::Began, event.position, {}});
        return true;
    }
    if (!isKnown) return true;
    if (touch->phase == Touch::Phase::Began) return false;
    const bool isMove = event.kind == InputEvent::Kind::TouchMove;
    if (!isMove && touch->phase == Touch::Phase::Moved) return false;
    touch->movement = touch->movement + (event.position - touch->position);
    touch->position = event.position;
    touch->phase = isMove                                    ? Touch::Phase::Moved
                   : event.kind == InputEvent::Kind::TouchUp ? Touch::Phase::Ended
                                                             : Touch::Phase::Canceled;
    if (isPointer) {
        mPosition = event.position;
        if (!isMove) {
            ApplyButton(MouseButton::Left, false);
            mPointerFinger.reset();
        }
    }
    return true;
}

bool Input::ApplyButton(MouseButton which, bool down) {
    Button& button = mButtons[static_cast<std::size_t>(which)];
    if (button.isHeld == down) return true;
    if (button.isPressed || button.isReleased) return false;
    button = {down, down, !down};
    if (down && which == MouseButton::Left) ++mPointerPressNumber;
    return true;
}

void Input::OnApplicationPaused(bool paused) {
    if (!paused) return;
    // What ends while the game is away is never reported.
    for (const Touch& touch : mTouches) {
        Handle({InputEvent::Kind::TouchCancel, touch.position, touch.finger});
    }
    if (!mPointerFinger && IsPointerHeld()) Release(mPosition);
}

}  // namespace engine
