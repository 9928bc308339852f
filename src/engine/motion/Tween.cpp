#include "engine/motion/Tween.h"

#include <memory>

#include "engine/core/SceneObject.h"
#include "engine/motion/TweenRunner.h"

namespace engine {
namespace {

TweenNode& Describe(TweenNode::Kind kind, SceneObject& target, Vector4 to, float seconds) {
    TweenNode& node = TweenNode::Take(kind);
    node.target = &target;
    node.hasTarget = true;
    node.to = to;
    node.duration = FromSeconds(seconds);
    node.ease = Ease::QuadOut;
    return node;
}

}  // namespace

// --- Handles ----------------------------------------------------------------------------------------------

TweenHandle::TweenHandle(TweenNode& node) : mNode(&node), mId(node.id) {}

bool TweenHandle::IsStillActive() const {
    return mNode->id == mId;
}
bool TweenHandle::IsStillPlaying() const {
    return IsStillActive() && !mNode->isPaused;
}

void TweenHandle::Pause() {
    if (IsActive()) TweenRunner::Get().Pause(*mNode);
}

void TweenHandle::Play() {
    if (IsActive()) TweenRunner::Get().Play(*mNode);
}

void TweenHandle::Kill(bool complete) {
    if (IsActive()) TweenRunner::Get().Kill(*mNode, complete);
}

WaitList* TweenHandle::WaitForEnd() const {
    return IsActive() ? &mNode->waiting : nullptr;
}

TweenHandle TweenHandle::WithId(int id) {
    return TweenRunner::Get().Find(id);
}

// --- Tweens -----------------------------------------------------------------------------------------------

Tween::~Tween() {
    if (mNode) mNode->GiveBack();
}

Tween Tween::Move(SceneObject& object, Vector3 to, float seconds) {
    return Tween(Describe(TweenNode::Kind::Position, object, ToVector4(to), seconds));
}

Tween Tween::MoveLocal(SceneObject& object, Vector3 to, float seconds) {
    return Tween(Describe(TweenNode::Kind::LocalPosition, object, ToVector4(to), seconds));
}

Tween Tween::RotateLocal(SceneObject& object, Vector3 degrees, float seconds) {
    return Tween(Describe(TweenNode::Kind::LocalEuler, object, ToVector4(degrees), seconds));
}

Tween Tween::Scale(SceneObject& object, Vector3 to, float seconds) {
    return Tween(Describe(TweenNode::Kind::LocalScale, object, ToVector4(to), seconds));
}

Tween Tween::Shake(SceneObject& object, float seconds, float strength, int vibrato, float randomness,
                   bool fadeOut) {
    const Vector4 manner{strength, static_cast<float>(vibrato), randomness, fadeOut ? 1.0f : 0.0f};
    return Tween(Describe(TweenNode::Kind::Shake, object, manner, seconds));
}

Tween Tween::Make(SceneObject& owner, Access access, Vector4 to, float seconds) {
    TweenNode& node = Describe(TweenNode::Kind::Value, owner, to, seconds);
    node.access = std::move(access);
    return Tween(node);
}

Tween Tween::Make(Component& owner, Access access, Vector4 to, float seconds) {
    Tween tween = Make(owner.Object(), std::move(access), to, seconds);
    tween.mNode->component = &owner;
    tween.mNode->hasComponent = true;
    return tween;
}

Tween&& Tween::SetAxes(Axes axes) {
    mNode->axes = axes;
    return std::move(*this);
}

Tween&& Tween::SetEase(Ease ease) {
    mNode->ease = ease;
    mNode->curve = nullptr;
    return std::move(*this);
}

Tween&& Tween::SetEase(const Curve* curve) {
    mNode->ease = Ease::Linear;
    mNode->curve = curve;
    return std::move(*this);
}

Tween&& Tween::SetPingPong() {
    mNode->isPingPong = true;
    return std::move(*this);
}

Tween&& Tween::SetLoops(int count) {
    mNode->loops = count;
    return std::move(*this);
}

Tween&& Tween::SetRealTime() {
    mNode->isRealTime = true;
    return std::move(*this);
}

Tween&& Tween::OnStart(Callback callback) {
    mNode->onStart = std::move(callback);
    return std::move(*this);
}

Tween&& Tween::OnComplete(Callback callback) {
    mNode->onComplete = std::move(callback);
    return std::move(*this);
}

TweenHandle Tween::Start() {
    return TweenRunner::Get().Start(*std::exchange(mNode, nullptr));
}

// --- Timelines --------------------------------------------------------------------------------------------

Timeline Timeline::Create() {
    return Timeline(TweenRunner::Get().Start(TweenNode::Take(TweenNode::Kind::Timeline), true));
}

Timeline Timeline::AlongPath(SceneObject& object, std::span<const Vector3> points, float secondsPerLeg,
                             Function<void(int)> reached) {
    Timeline timeline = Create();
    const auto shared = std::make_shared<Function<void(int)>>(std::move(reached));
    const auto at = [&shared](int point) {
        return Callback([shared, point] {
            if (*shared) (*shared)(point);
        });
    };
    timeline.Append(at(0));
    for (std::size_t i = 0; i < points.size(); ++i) {
        timeline.Append(Tween::Move(object, points[i], secondsPerLeg)
                            .SetEase(Ease::Linear)
                            .OnComplete(at(static_cast<int>(i) + 1)));
    }
    timeline.Play();
    return timeline;
}

void Timeline::Insert(float seconds, Tween tween) {
    if (!IsActive()) return;
    TweenRunner::Get().Insert(*mNode, *std::exchange(tween.mNode, nullptr), FromSeconds(seconds));
}

void Timeline::Insert(float seconds, Callback callback) {
    if (!IsActive()) return;
    TweenNode& part = TweenNode::Take(TweenNode::Kind::Callback);
    part.onComplete = std::move(callback);
    TweenRunner::Get().Insert(*mNode, part, FromSeconds(seconds));
}

void Timeline::Append(Tween tween) {
    if (!IsActive()) return;
    TweenRunner::Get().Insert(*mNode, *std::exchange(tween.mNode, nullptr), mNode->duration);
}

void Timeline::Append(Callback callback) {
    if (!IsActive()) return;
    TweenNode& part = TweenNode::Take(TweenNode::Kind::Callback);
    part.onComplete = std::move(callback);
    TweenRunner::Get().Insert(*mNode, part, mNode->duration);
}

void Timeline::OnComplete(Callback callback) {
    if (IsActive()) mNode->onComplete = std::move(callback);
}

bool Timeline::ExtendMove(float seconds, Vector3 to, float duration) {
    TweenNode* last = IsActive() ? mNode->last : nullptr;
    if (!last || (last->kind != TweenNode::Kind::Position && last->kind != TweenNode::Kind::LocalPosition)) {
        return false;
    }
    if (last->hasBegun || last->onComplete || last->start + last->duration != FromSeconds(seconds))
        return false;
    last->to = ToVector4(to);
    last->duration += FromSeconds(duration);
    mNode->duration = std::max(mNode->duration, last->start + last->duration);
    return true;
}

void Timeline::SetEase(Ease ease) {
    if (!IsActive()) return;
    mNode->ease = ease;
    mNode->due = 0;
}

}  // namespace engine
