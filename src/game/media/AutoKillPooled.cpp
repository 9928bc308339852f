#include "game/media/AutoKillPooled.h"

#include "engine/core/Runtime.h"
#include "game/content/ObjectPool.h"

namespace game {

void AutoKillPooled::OnEnabled() {
    mElapsed = 0;
    mStart = engine::Runtime::Get().clock.GameTime();
    GoOn();
}

void AutoKillPooled::SetTime(float seconds) {
    time = seconds;
    GoOn();
}

void AutoKillPooled::SetOnUpdate(bool counts) {
    if (counts == onUpdate) return;
    const engine::Nanoseconds now = engine::Runtime::Get().clock.GameTime();
    if (!counts) mElapsed += now - mStart;
    mStart = now;
    onUpdate = counts;
    GoOn();
}

// A timed call rather than a count in every frame, so that nothing runs meanwhile.
void AutoKillPooled::GoOn() {
    CancelAllInvokes();
    if (!onUpdate || !IsActive()) return;
    const engine::Nanoseconds counted = mElapsed + engine::Runtime::Get().clock.GameTime() - mStart;
    Invoke<&AutoKillPooled::End>(time - engine::ToSeconds(counted));
}

void AutoKillPooled::End() {
    ReturnOrDestroy(&Object());
}

}  // namespace game
