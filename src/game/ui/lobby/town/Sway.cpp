#include "game/ui/lobby/town/Sway.h"

#include <cmath>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace game {

void Sway::OnCreated() {
    const engine::SceneObject& object = Object();
    mPosition = object.LocalPosition();
    mScale = object.LocalScale();
    mTurn = object.LocalEuler().z;
    if (const auto* renderer = object.GetComponent<engine::Renderer>()) mAlpha = renderer->color.a;
    const engine::Vector3 place = object.Position();
    mOwnTime = std::fmod(std::abs(place.x * 7 + place.y * 3), 1.0f);
}

void Sway::OnUpdate() {
    const float time = engine::ToSeconds(engine::Runtime::Get().clock.GameTime()) / seconds + mOwnTime;
    const float angle = (time - std::floor(time)) * 2 * engine::kPi;
    const float there = (1 - std::cos(angle)) / 2;
    engine::SceneObject& object = Object();
    if (way != engine::Vector2{})
        object.SetLocalPosition(mPosition + engine::Vector3{way.x, way.y, 0} * there);
    if (turn != 0) object.SetLocalEuler({0, 0, mTurn + turn * std::sin(angle)});
    if (grow != engine::Vector2{} || looksAhead) {
        const float side = looksAhead && angle > engine::kPi ? -1.0f : 1.0f;
        object.SetLocalScale({mScale.x * (1 + grow.x * there) * side, mScale.y * (1 + grow.y * there), 1});
    }
    if (fade != 0) object.GetComponent<engine::Renderer>()->color.a = mAlpha * (1 - fade * there);
}

}  // namespace game
