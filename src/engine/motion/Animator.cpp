#include "engine/motion/Animator.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/AnimatorController.h"
#include "engine/motion/AnimatorRunner.h"

namespace engine {
namespace {

// Ends the frame for states that follow each other without taking time.
constexpr int kMostStatesAFrame = 16;

constexpr Nanoseconds kShortestState = kSecond / 1000;

Vector4 ValueAt(const AnimationTrack& track, Vector4 from, Nanoseconds time) {
    const auto next = std::upper_bound(track.keys.begin(), track.keys.end(), time,
                                       [](Nanoseconds t, const AnimationKey& key) { return t < key.time; });
    if (next == track.keys.end()) return track.keys.back().target;
    const bool isFirst = next == track.keys.begin();
    const Nanoseconds start = isFirst ? 0 : next[-1].time;
    if (!isFirst) from = next[-1].target;
    const float fraction =
        static_cast<float>(static_cast<double>(time - start) / static_cast<double>(next->time - start));
    return from + (next->target - from) * Evaluate(next->ease, fraction);
}

// Events of a state that loops are counted on.
Nanoseconds TimeOfEvent(const AnimatorState& state, std::size_t number) {
    const std::size_t count = state.events.size();
    return static_cast<Nanoseconds>(number / count) * state.duration + state.events[number % count].time;
}

}  // namespace

// --- Life -------------------------------------------------------------------------------------------------

Animator::~Animator() {
    if (mIsAwake) AnimatorRunner::Get().Forget(*this);
}

void Animator::OnCreated() {
    if (!controller.empty() && AnimatorSource::Exists()) {
        SetController(AnimatorSource::Get().FindAnimator(controller));
    }
}

void Animator::SetController(std::shared_ptr<const AnimatorController> newController) {
    mController = std::move(newController);
    mProperties.clear();
    mHooks.clear();
    if (!mController) return;
    for (const AnimatedPropertyName& name : mController->properties) mProperties.emplace_back(name);
    mHooks.resize(mController->states.size());
    Reset();
}

void Animator::Reset() {
    if (!mController) return;
    mParameters.assign(mController->parameters.size(), 0);
    mWays = 0;
    for (AnimatedProperty& property : mProperties) {
        if (property.WasFound() && property.Find(Object())) property.GoToRest();
    }
    mIsNew = true;  // so that the state it leaves says nothing
    Enter(0, 0);
    if (mRuns) AnimatorRunner::Get().Wake(*this);
}

void Animator::OnEnabled() {
    mStart = Now() - mStart;
    mRuns = true;
    if (mController) AnimatorRunner::Get().Wake(*this);
}

void Animator::OnDisabled() {
    mStart = Elapsed();
    mRuns = false;
}

void Animator::OnObjectDeactivated() {
    Reset();
}

Nanoseconds Animator::Now() const {
    const Clock& clock = Runtime::Get().clock;
    return realTime ? clock.RealTime() : clock.GameTime();
}

Nanoseconds Animator::Elapsed() const {
    return mRuns ? Now() - mStart : mStart;
}

// --- What others say and ask ------------------------------------------------------------------------------

void Animator::SetParameter(std::string_view name, int value) {
    if (!mController) return;
    const std::size_t parameter = mController->FindParameter(name);
    if (parameter == mParameters.size() || mParameters[parameter] == value) return;
    mParameters[parameter] = value;
    mWays |= mController->waysByParameter[parameter];
    if (mRuns) AnimatorRunner::Get().Wake(*this);
}

bool Animator::GetBool(std::string_view name) const {
    if (!mController) return false;
    const std::size_t parameter = mController->FindParameter(name);
    return parameter < mParameters.size() && mParameters[parameter] != 0;
}

void Animator::Play(std::string_view name, float normalizedTime) {
    if (!mController) return;
    const std::size_t state = mController->FindState(name);
    if (state == mController->states.size()) return;
    const AnimatorState& entered = mController->states[state];
    const Nanoseconds elapsed =
        std::llround(static_cast<double>(normalizedTime) * static_cast<double>(entered.duration));
    Enter(state, elapsed);
    if (elapsed > 0) {
        mNextEvent =
            static_cast<std::size_t>(std::count_if(entered.events.begin(), entered.events.end(),
                                                   [&](const auto& event) { return event.time <= elapsed; }));
    }
    mWays &= mController->waysWithTrigger;  // what else was set before is done with this
    if (mRuns) AnimatorRunner::Get().Wake(*this);
}

std::string_view Animator::CurrentState() const {
    return mController ? std::string_view(mController->states[mState].name) : std::string_view();
}

float Animator::NormalizedTime() const {
    if (!mController) return 0;
    const Nanoseconds length = std::max(mController->states[mState].duration, kShortestState);
    return static_cast<float>(static_cast<double>(Elapsed()) / static_cast<double>(length));
}

// --- States -----------------------------------------------------------------------------------------------

void Animator::Enter(std::size_t state, Nanoseconds elapsed) {
    if (!mIsNew && mHooks[mState]) mHooks[mState]->OnExit(*this);
    mState = state;
    mStart = mRuns ? Now() - elapsed : elapsed;
    mNextEvent = 0;
    mIsNew = true;
}

Nanoseconds Animator::Advance() {
    const Nanoseconds now = Now();
    const Nanoseconds lastAdvance = std::exchange(mLastAdvance, now);
    for (int i = 0; i < kMostStatesAFrame && mRuns; ++i) {
        const AnimatorState& state = mController->states[mState];
        const Nanoseconds elapsed = now - mStart;
        if (std::exchange(mIsNew, false)) Begin();
        SetProperties(elapsed);
        if (mHooks[mState]) mHooks[mState]->OnFrame(*this, std::min(NormalizedTime(), 1.0f));
        CallEvents(elapsed);
        if (mIsNew || !mRuns) continue;  // what it called has played another state, or switched it off

        const bool isOver = elapsed >= state.duration;
        const AnimatorTransition* transition = FindTransition(isOver);
        if (!transition) return NextMoment(elapsed);
        if (!transition->trigger.empty()) mParameters[transition->conditions.front().parameter] = 0;
        // What follows at the end begins there, not in the frame that finds out.
        const Nanoseconds end = mStart + state.duration;
        Enter(transition->state, transition->atEnd && end > lastAdvance ? now - end : 0);
    }
    mIsAwake = mRuns;
    return mRuns ? now : kNever;
}

// The first turn in a state.
void Animator::Begin() {
    const AnimatorState& state = mController->states[mState];
    for (std::size_t i = 0; i < mProperties.size(); ++i) {
        AnimatedProperty& property = mProperties[i];
        if (!property.WasFound()) continue;
        property.BeginState();
        const bool isMoved = std::any_of(state.tracks.begin(), state.tracks.end(),
                                         [i](const auto& track) { return track.index == i; });
        if (!isMoved && mController->properties[i].IsMotion() && property.Find(Object())) property.GoToRest();
    }
    if (!state.hook.empty() && !mHooks[mState]) {
        if (const ClassInfo* hook = FindClass(ClassOf<AnimatorStateHook>(), state.hook)) {
            mHooks[mState].reset(static_cast<AnimatorStateHook*>(hook->details->create()));
        }
    }
    if (mHooks[mState]) mHooks[mState]->OnEnter(*this);
}

bool Animator::Allows(const AnimatorTransition& transition) const {
    return std::all_of(
        transition.conditions.begin(), transition.conditions.end(),
        [this](const auto& condition) { return mParameters[condition.parameter] == condition.value; });
}

const AnimatorTransition* Animator::FindTransition(bool isOver) {
    mWaitsForEnd = false;
    for (const AnimatorTransition& transition : mController->states[mState].next) {
        if (!Allows(transition)) continue;
        if (isOver || !transition.atEnd) return &transition;
        mWaitsForEnd = true;
    }
    // A way from any state is looked at once after each change of its parameters.
    for (std::uint64_t ways = mWays; ways != 0; ways &= ways - 1) {
        const auto index = static_cast<std::size_t>(std::countr_zero(ways));
        const AnimatorTransition& transition = mController->fromAny[index];
        const bool isOpen = Allows(transition);
        if (isOpen && transition.atEnd && !isOver) {
            mWaitsForEnd = true;
            continue;
        }
        mWays &= ~(std::uint64_t{1} << index);
        if (isOpen) return &transition;
    }
    return nullptr;
}

// The moment at which something happens by itself: an event, or the end if a transition waits for it. When
// nothing will and nothing moves, it falls asleep.
Nanoseconds Animator::NextMoment(Nanoseconds elapsed) {
    const AnimatorState& state = mController->states[mState];
    Nanoseconds next = kNever;
    if (const std::size_t count = state.events.size(); state.loops ? count > 0 : mNextEvent < count) {
        next = mStart + TimeOfEvent(state, mNextEvent);
    }
    if (mWaitsForEnd) next = std::min(next, mStart + state.duration);

    const bool moves = (state.loops || elapsed < state.duration) && (!state.tracks.empty() || mHooks[mState]);
    mIsAwake = moves || next != kNever;
    return next;
}

void Animator::CallEvents(Nanoseconds elapsed) {
    const AnimatorState& state = mController->states[mState];
    const std::size_t count = state.events.size();
    while (count > 0 && (state.loops || mNextEvent < count) && TimeOfEvent(state, mNextEvent) <= elapsed) {
        const AnimationEvent& event = state.events[mNextEvent++ % count];
        Runtime::Get().NoteActivity();
        for (std::size_t i = 0; i < Object().Components().size(); ++i) {
            engine::CallMethod(*Object().Components()[i], event.call, event.argument);
        }
        if (mIsNew || !mRuns) return;  // what it called has played another state, or switched it off
    }
}

void Animator::SetProperties(Nanoseconds elapsed) {
    const AnimatorState& state = mController->states[mState];
    const Nanoseconds time = state.loops ? elapsed % state.duration : std::min(elapsed, state.duration);
    for (const AnimationTrack& track : state.tracks) {
        AnimatedProperty& property = mProperties[track.index];
        if (property.Find(Object())) property.Set(ValueAt(track, property.Beginning(), time));
    }
}

}  // namespace engine
