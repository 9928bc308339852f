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

std::vector<const InputLock::Bar*>& Bars() {
    static std::vector<const InputLock::Bar*> bars;
    return bars;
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
    bool isClosed = IsAnyClosed();
    if (!isClosed && Bars().empty()) return false;
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto isAbove = [above](const auto* one) { return one->mWindow == above; };
        if (std::ranges::any_of(Bars(), isAbove)) return true;
        if (std::ranges::any_of(Passes(), isAbove)) isClosed = false;
    }
    return isClosed;
}

InputLock::Pass::Pass(SceneObject& window) : mWindow(&window) {
    Passes().push_back(this);
}

InputLock::Pass::~Pass() {
    std::erase(Passes(), this);
}

InputLock::Bar::Bar(SceneObject& window) : mWindow(&window) {
    Bars().push_back(this);
}

InputLock::Bar::~Bar() {
    std::erase(Bars(), this);
}

}  // namespace engine
