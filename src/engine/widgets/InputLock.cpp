#include "engine/widgets/InputLock.h"

#include <algorithm>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

std::vector<const InputLock::Pass*>& Passes() {
    static std::vector<const InputLock::Pass*> passes;
    return passes;
}

}  // namespace

int InputLock::sClosed = 0;

Routine InputLock::Hold(float seconds) {
    const Turn turn;
    co_await RealSeconds(seconds);
}

void InputLock::Close(float atMost) {
    if (!mOwner) {
        if (!mTurn) mTurn.emplace();
        return;
    }
    RoutineHandle before = std::exchange(mHold, mOwner->StartRoutine(Hold(atMost)));
    before.Stop();
}

void InputLock::Open() {
    mHold.Stop();
    mTurn.reset();
}

bool InputLock::IsClosedFor(const SceneObject& object) {
    if (!IsAnyClosed()) return false;
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        if (std::ranges::any_of(Passes(), [above](const Pass* pass) { return pass->mWindow == above; }))
            return false;
    }
    return true;
}

InputLock::Pass::Pass(SceneObject& window) : mWindow(&window) {
    Passes().push_back(this);
}

InputLock::Pass::~Pass() {
    std::erase(Passes(), this);
}

}  // namespace engine
