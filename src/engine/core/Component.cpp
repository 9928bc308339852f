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
    enabled ? EnterActive() : LeaveActive();
}

void Component::EnterActive() {
    if (mEntered || !mCreated || !IsActive()) return;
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

void Component::LeaveActive() {
    if (!mEntered) return;
    mEntered = false;
    OnDisabled();
}

void Component::Destroy() {
    if (mDestroyed) return;
    LeaveActive();
    if (mDestroyed) return;  // the hook did it
    mDestroyed = true;
    StopAllRoutines();
    mLife->End();
    std::erase(mObject->mComponents, this);
    Runtime::Get().mDestroyedComponents.push_back(this);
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
