#include "engine/motion/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/AnimatorController.h"
#include "engine/motion/AnimatorRunner.h"

namespace engine {
namespace {

using Kind = AnimatorController::Kind;

// Ends the frame for states that follow each other without taking time.
constexpr int kMostStatesAFrame = 16;

constexpr Nanoseconds kShortestState = kSecond / 1000;

Vector4 Extend(Vector3 v) {
    return {v.x, v.y, v.z, 0};
}
Vector3 Shorten(Vector4 v) {
    return {v.x, v.y, v.z};
}
Vector4 Multiply(Vector4 a, Vector4 b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w};
}

// Numbers of any described type, up to four of them.
Vector4 ReadNumbers(const TypeInfo& type, const void* field) {
    switch (type.kind) {
        case TypeKind::Bool:
            return {*static_cast<const bool*>(field) ? 1.0f : 0.0f, 0, 0, 0};
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            return {static_cast<float>(static_cast<const IntegerType&>(type).Load(field)), 0, 0, 0};
        case TypeKind::Float:
            return {type.size == sizeof(float) ? *static_cast<const float*>(field)
                                               : static_cast<float>(*static_cast<const double*>(field)),
                    0, 0, 0};
        case TypeKind::List: {
            Vector4 numbers;
            const auto& list = static_cast<const ListType&>(type);
            float* const parts[] = {&numbers.x, &numbers.y, &numbers.z, &numbers.w};
            for (std::size_t i = 0; i < std::min<std::size_t>(list.Count(field), 4); ++i) {
                *parts[i] = ReadNumbers(list.element, list.At(field, i)).x;
            }
            return numbers;
        }
        default:
            return {};
    }
}

void WriteNumbers(const TypeInfo& type, void* field, Vector4 numbers) {
    switch (type.kind) {
        case TypeKind::Bool:
            *static_cast<bool*>(field) = numbers.x != 0;
            return;
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            static_cast<const IntegerType&>(type).Store(field, std::llround(numbers.x));
            return;
        case TypeKind::Float:
            if (type.size == sizeof(float)) {
                *static_cast<float*>(field) = numbers.x;
            } else {
                *static_cast<double*>(field) = numbers.x;
            }
            return;
        case TypeKind::List: {
            const auto& list = static_cast<const ListType&>(type);
            const float parts[] = {numbers.x, numbers.y, numbers.z, numbers.w};
            for (std::size_t i = 0; i < std::min<std::size_t>(list.Count(field), 4); ++i) {
                WriteNumbers(list.element, list.At(field, i), {parts[i], 0, 0, 0});
            }
            return;
        }
        default:
            return;
    }
}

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
    mMoved.clear();
    mHooks.clear();
    if (!mController) return;
    mMoved.resize(mController->properties.size());
    mHooks.resize(mController->states.size());
    Reset();
}

void Animator::Reset() {
    if (!mController) return;
    mParameters.assign(mController->parameters.size(), 0);
    mIsNew = true;  // so that the state it leaves says nothing
    Enter(0, 0);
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

// --- What others say and ask
// --------------------------------------------------------------------------------

void Animator::SetParameter(std::string_view name, int value) {
    if (!mController) return;
    const std::size_t parameter = mController->FindParameter(name);
    if (parameter == mParameters.size() || mParameters[parameter] == value) return;
    mParameters[parameter] = value;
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
}

std::string_view Animator::CurrentState() const {
    return mController ? std::string_view(mController->states[mState].name) : std::string_view();
}

float Animator::NormalizedTime() const {
    if (!mController) return 0;
    const Nanoseconds length = std::max(mController->states[mState].duration, kShortestState);
    return static_cast<float>(static_cast<double>(Elapsed()) / static_cast<double>(length));
}

// --- States
// -------------------------------------------------------------------------------------------------

void Animator::Enter(std::size_t state, Nanoseconds elapsed) {
    if (!mIsNew && mHooks[mState]) mHooks[mState]->OnExit(*this);
    mState = state;
    mStart = mRuns ? Now() - elapsed : elapsed;
    mNextEvent = 0;
    mIsNew = true;
    if (mRuns) AnimatorRunner::Get().Wake(*this);
}

Nanoseconds Animator::Advance() {
    const Nanoseconds now = Now();
    const Nanoseconds lastAdvance = std::exchange(mLastAdvance, now);
    for (int i = 0; i < kMostStatesAFrame && mRuns; ++i) {
        const AnimatorState& state = mController->states[mState];
        const Nanoseconds elapsed = now - mStart;
        if (std::exchange(mIsNew, false)) Begin();
        MoveAll(elapsed);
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
    for (std::size_t i = 0; i < mMoved.size(); ++i) {
        if (!mMoved[i].hasRest) continue;
        mMoved[i].from = mMoved[i].now;
        const bool isMoved = std::any_of(state.tracks.begin(), state.tracks.end(),
                                         [i](const auto& track) { return track.index == i; });
        if (!isMoved && Find(i)) Move(i, StillValue(i));
    }
    if (!state.hook.empty() && !mHooks[mState]) {
        if (const ClassInfo* hook = FindClass(ClassOf<AnimatorStateHook>(), state.hook)) {
            mHooks[mState].reset(static_cast<AnimatorStateHook*>(hook->details->create()));
        }
    }
    if (mHooks[mState]) mHooks[mState]->OnEnter(*this);
}

bool Animator::Allows(const AnimatorTransition& transition, bool isOver) const {
    if (transition.atEnd && !isOver) return false;
    return std::all_of(
        transition.conditions.begin(), transition.conditions.end(),
        [this](const auto& condition) { return mParameters[condition.parameter] == condition.value; });
}

const AnimatorTransition* Animator::FindTransition(bool isOver) const {
    for (const AnimatorTransition& transition : mController->states[mState].next) {
        if (Allows(transition, isOver)) return &transition;
    }
    for (const AnimatorTransition& transition : mController->fromAny) {
        const bool isThere = transition.state == mState && transition.trigger.empty();
        if (!isThere && Allows(transition, isOver)) return &transition;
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
    if (elapsed < state.duration && FindTransition(true)) next = std::min(next, mStart + state.duration);

    const bool moves = (state.loops || elapsed < state.duration) && (!state.tracks.empty() || mHooks[mState]);
    mIsAwake = moves || next != kNever;
    return next;
}

void Animator::CallEvents(Nanoseconds elapsed) {
    const AnimatorState& state = mController->states[mState];
    const std::size_t count = state.events.size();
    while (count > 0 && (state.loops || mNextEvent < count) && TimeOfEvent(state, mNextEvent) <= elapsed) {
        const AnimationEvent& event = state.events[mNextEvent++ % count];
        for (std::size_t i = 0; i < Object().Components().size(); ++i) {
            engine::CallMethod(*Object().Components()[i], event.call, event.argument);
        }
        if (mIsNew || !mRuns) return;  // what it called has played another state, or switched it off
    }
}

// --- What moves
// ---------------------------------------------------------------------------------------------

void Animator::MoveAll(Nanoseconds elapsed) {
    const AnimatorState& state = mController->states[mState];
    const Nanoseconds time = state.loops ? elapsed % state.duration : std::min(elapsed, state.duration);
    for (const AnimationTrack& track : state.tracks) {
        if (Find(track.index)) Move(track.index, ValueAt(track, mMoved[track.index].from, time));
    }
}

bool Animator::Find(std::size_t index) {
    const AnimatorController::Property& property = mController->properties[index];
    Moved& moved = mMoved[index];
    const bool isField = property.kind == Kind::Color || property.kind == Kind::Field;
    if (moved.object && (!isField || moved.component)) return true;

    moved.object = property.object.empty() ? &Object() : Object().FindChild(property.object);
    if (!moved.object) return false;
    if (isField) {
        moved.component = nullptr;
        for (Component* component : moved.object->Components()) {
            const ClassDetails* details = component->GetClass().details;
            moved.field = details ? details->FindField(property.name) : nullptr;
            if (!moved.field) continue;
            moved.component = component;
            break;
        }
        if (!moved.component) return false;
    }
    if (!std::exchange(moved.hasRest, true)) {
        switch (property.kind) {
            case Kind::Position:
                moved.rest = Extend(moved.object->LocalPosition());
                break;
            case Kind::Rotation:
                moved.rest = Extend(moved.object->LocalEuler());
                break;
            case Kind::Scale:
                moved.rest = Extend(moved.object->LocalScale());
                break;
            case Kind::Active:
                moved.rest.x = moved.object->IsActiveSelf() ? 1 : 0;
                break;
            case Kind::Color:
            case Kind::Field:
                moved.rest = ReadNumbers(*moved.field->type, moved.field->In(moved.component.Get()));
                break;
        }
        moved.from = moved.now = StillValue(index);
    }
    return true;
}

// What the data would say to leave a property as it is at rest.
Vector4 Animator::StillValue(std::size_t index) const {
    switch (mController->properties[index].kind) {
        case Kind::Position:
        case Kind::Rotation:
            return {};
        case Kind::Scale:
        case Kind::Color:
            return {1, 1, 1, 1};
        case Kind::Active:
        case Kind::Field:
            return mMoved[index].rest;
    }
    return {};
}

void Animator::Move(std::size_t index, Vector4 value) {
    Moved& moved = mMoved[index];
    moved.now = value;
    SceneObject& object = *moved.object;
    switch (mController->properties[index].kind) {
        case Kind::Position:
            return object.SetLocalPosition(Shorten(moved.rest + value));
        case Kind::Rotation:
            return object.SetLocalEuler(Shorten(moved.rest + value));
        case Kind::Scale:
            return object.SetLocalScale(Shorten(Multiply(moved.rest, value)));
        case Kind::Active:
            return object.SetActive(value.x != 0);
        case Kind::Color:
            value = Multiply(moved.rest, value);
            [[fallthrough]];
        case Kind::Field:
            return WriteNumbers(*moved.field->type, moved.field->In(moved.component.Get()), value);
    }
}

}  // namespace engine
