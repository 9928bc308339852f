#include "engine/core/Component.h"

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"

namespace engine {

Component::Component() : mLife(Life::Take()) {}

Component::~Component() {
    Life::GiveBack(mLife);
}

bool Component::IsActive() const {
    return mEnabled && !mDestroyed && mObject->IsActive();
}

void Component::SetEnabled(bool enabled) {
    if (mEnabled == enabled) return;
    mEnabled = enabled;
    UpdateActive();
}

void Component::UpdateActive() {
    if (mEntered) {
        if (IsActive()) return;
        mEntered = false;
        OnDisabled();
    } else if (mPhase == Phase::Created && IsActive()) {
        EnterActive();
    }
}

void Component::EnterActive() {
    mEntered = true;
    Runtime& runtime = Runtime::Get();
    if (!mStarted) {
        if (mClass->hooks & kFirstFrameHook) {
            runtime.mAwaitingFirstFrame.push_back(this);
        } else {
            mStarted = true;
        }
    }
    if (mClass->hooks & kUpdateHook) runtime.mUpdates.Add(*this);
    if (mClass->hooks & kLateUpdateHook) runtime.mLateUpdates.Add(*this);
    if (mClass->hooks & kFixedStepHook) runtime.mFixedSteps.Add(*this);
    OnEnabled();
}

void Component::Destroy() {
    if (mDestroyed) return;
    mDestroyed = true;
    UpdateActive();
    StopAllRoutines();
    mLife->EndAll();
    std::erase(mObject->mComponents, this);
    Runtime::Get().mDestroyedComponents.push_back(this);
}

// Returns whether the hook ran.
bool Component::RunDestroyedHook() {
    if (mPhase != Phase::Created) return false;
    mPhase = Phase::Over;
    // If a hook destroyed this component during its object's deactivation, OnDisabled may not have run yet.
    UpdateActive();
    StopAllRoutines();
    OnDestroyed();
    return true;
}

RoutineHandle Component::StartRoutine(Routine routine, std::string_view name) {
    return Runtime::Get().scheduler.Start(*this, std::move(routine), name);
}

void Component::StopRoutines(std::string_view name) {
    std::vector<RoutineHandle> named;
    for (RoutineTask* task = mRoutines; task; task = task->next) {
        if (task->name == name) named.emplace_back(task);
    }
    for (RoutineHandle& routine : named) routine.Stop();
}

void Component::StopAllRoutines() {
    if (mRoutines) Runtime::Get().scheduler.StopAllOf(*this);
}

void Component::AddTimedCall(TimedMethod method, float seconds, float interval) {
    Runtime::Get().scheduler.AddCall(*this, method, seconds, interval);
}

void Component::CancelTimedCalls(TimedMethod method) {
    Runtime::Get().scheduler.CancelCalls(*this, method);
}

bool Component::HasTimedCall(TimedMethod method) const {
    return Runtime::Get().scheduler.HasCall(*this, method);
}

}  // namespace engine
