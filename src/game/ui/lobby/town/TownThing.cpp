#include "game/ui/lobby/town/TownThing.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Picking.h"
#include "engine/render/SpriteRenderer.h"
#include "game/media/SoundManager.h"
#include "game/ui/lobby/town/TownAnimal.h"
#include "game/ui/lobby/town/TownHouse.h"
#include "game/ui/lobby/town/TownRides.h"
#include "game/ui/lobby/town/TownTower.h"

namespace game {
namespace {

const engine::DescribedClasses<TownThing, TownAnimal, TownHouse, TownWheel, TownCarousel, TownTower> kClasses;

constexpr float kSmallestField = 88;
constexpr float kHop = 14, kHopSeconds = 0.25f;
constexpr float kSwell = 1.03f, kSwellSeconds = 0.2f;

engine::TweenHandle Hop(engine::SceneObject& object, int count) {
    engine::Timeline hops = engine::Timeline::Create();
    const engine::Vector3 ground = object.LocalPosition();
    for (int left = count; left > 0; --left) {
        const float height = kHop * static_cast<float>(left);
        const float half = kHopSeconds / 2 * (1 + 0.3f * static_cast<float>(left - 1));
        hops.Append(engine::Tween::MoveLocal(object, ground + engine::Vector3{0, height, 0}, half));
        hops.Append(engine::Tween::MoveLocal(object, ground, half).SetEase(engine::Ease::QuadIn));
    }
    hops.Play();
    return hops;
}

engine::TweenHandle Wobble(engine::SceneObject& object) {
    engine::Timeline swings = engine::Timeline::Create();
    // An angle below 0 is read back as one below 360, so the way on from there leads past 360.
    for (const float degrees : {6.0f, -5.0f, 363.0f, -2.0f, 360.0f}) {
        swings.Append(
            engine::Tween::RotateLocal(object, {0, 0, degrees}, 0.1f).SetEase(engine::Ease::SineInOut));
    }
    swings.Play();
    return swings;
}

}  // namespace

void TownThing::OnCreated() {
    if (Object().GetComponent<engine::PickBox>()) return;
    const auto* picture = Object().GetComponentInChildren<engine::SpriteRenderer>(true);
    const engine::Vector2 size = picture && picture->sprite ? picture->sprite->size : engine::Vector2{};
    const engine::Vector2 pivot = picture && picture->sprite ? picture->sprite->pivot : engine::Vector2{};
    auto& field = Object().AddComponent<engine::PickBox>();
    field.center = {(0.5f - pivot.x) * size.x, (0.5f - pivot.y) * size.y};
    field.size = {std::max(size.x, kSmallestField), std::max(size.y, kSmallestField)};
}

void TownThing::Tap() {
    if (mMovement.IsActive() || EndsByTap()) return;
    SoundManager::Instance()->PlaySound(sound);
    mMovement = Move();
    if (splash) splash->Restart();
    OnTap();
}

engine::TweenHandle TownThing::Move() {
    engine::SceneObject& object = Object();
    switch (answer) {
        case TownAnswer::Hop: return Hop(object, 1);
        case TownAnswer::Hops: return Hop(object, 3);
        case TownAnswer::Swell:
            return engine::Tween::Scale(object, object.LocalScale() * kSwell, kSwellSeconds / 2)
                .SetPingPong()
                .Start();
        case TownAnswer::Wobble: return Wobble(object);
        case TownAnswer::None: break;
    }
    return {};
}

}  // namespace game
