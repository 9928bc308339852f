#include "engine/widgets/InputLock.h"

#include <algorithm>

#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"

namespace engine {

int InputLock::sLocked = 0;

Routine InputLock::Hold(float seconds) {
    const Turn turn;
    co_await RealSeconds(seconds);
}

void InputLock::Lock(float atMost) {
    if (!mOwner) {
        if (!mTurn) mTurn.emplace();
        return;
    }
    RoutineHandle before = std::exchange(mHold, mOwner->StartRoutine(Hold(atMost)));
    before.Stop();
}

void InputLock::Unlock() {
    mHold.Stop();
    mTurn.reset();
}

bool InputLock::IsLockedFor(const SceneObject& object) {
    bool isLocked = IsAnyLocked();
    if (!isLocked && Listed<Bar>::All().empty()) return false;
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto isAbove = [above](const auto* one) { return one->mWindow == above; };
        if (std::ranges::any_of(Listed<Bar>::All(), isAbove)) return true;
        if (std::ranges::any_of(Listed<Pass>::All(), isAbove)) isLocked = false;
    }
    return isLocked;
}

}  // namespace engine
