#include "engine/widgets/PanelSpring.h"

#include <cmath>

#include "engine/core/Runtime.h"
#include "engine/motion/Ease.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

namespace engine {
namespace {

constexpr float kNearEnough = 0.01f;  // squared units

float SquaredDistance(Vector3 a, Vector3 b) {
    return Dot(a - b, a - b);
}

}  // namespace

PanelSpring* PanelSpring::sCurrent = nullptr;

PanelSpring& PanelSpring::Begin(SceneObject& object, Vector3 target, float strength) {
    auto& spring = object.GetOrAddComponent<PanelSpring>();
    spring.target = target;
    spring.strength = strength;
    spring.onFinished = {};
    spring.SetEnabled(false);
    spring.SetEnabled(true);
    return spring;
}

void PanelSpring::Stop(SceneObject& object) {
    if (auto* spring = object.GetComponent<PanelSpring>()) spring->SetEnabled(false);
}

bool PanelSpring::IsPulling(const SceneObject& object) {
    const auto* spring = object.GetComponent<PanelSpring>();
    return spring && spring->IsActive();
}

void PanelSpring::OnEnabled() {
    mSecondsSinceMove = mLastDistance = 0;
    mPull = StartRoutine(Pull());
}

Routine PanelSpring::Pull() {
    do {
        co_await NextFrame();
    } while (!Step(Runtime::Get().clock.RealFrameTime()));
    const Handler<> finished = onFinished;
    PanelSpring* const before = std::exchange(sCurrent, this);
    SetEnabled(false);
    finished();
    sCurrent = before;
}

bool PanelSpring::Step(float seconds) {
    mSecondsSinceMove += seconds;
    const Vector3 place = Object().LocalPosition();
    const float distance = SquaredDistance(place, target);
    Vector3 next = SpringStep(place, target, strength, mSecondsSinceMove);
    if (distance < kNearEnough || distance == mLastDistance || next == target) {
        MoveTo(target);
        return true;
    }
    mLastDistance = distance;
    next = {std::round(next.x), std::round(next.y), std::round(next.z)};
    if (SquaredDistance(place, next) < kNearEnough) return false;  // less than a unit: the next frame ends it
    mSecondsSinceMove = 0;
    MoveTo(next);
    return false;
}

void PanelSpring::MoveTo(Vector3 place) {
    const Vector3 way = place - Object().LocalPosition();
    Panel* panel = Object().GetComponent<Panel>();
    if (!panel) return Object().SetLocalPosition(place);
    panel->Scroll({way.x, way.y});
    if (auto* view = Object().GetComponent<ScrollView>()) view->UpdateScrollBars();
}

}  // namespace engine
