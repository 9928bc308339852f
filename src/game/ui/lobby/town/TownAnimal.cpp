#include "game/ui/lobby/town/TownAnimal.h"

#include <utility>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/ui/lobby/town/DayLight.h"

namespace game {
namespace {

constexpr float kWaveSeconds = 1.2f, kHideSeconds = 2, kDuckSeconds = 0.2f;
constexpr float kLookAtLeast = 3, kLookAtMost = 6, kBlinkSeconds = 0.12f;

}  // namespace

void TownAnimal::OnEnabled() {
    mChance.Seed(static_cast<std::uint64_t>(Object().InstanceId()));
    if (lids) StartRoutine(Blink());
}

engine::Routine TownAnimal::Blink() {
    while (true) {
        const bool isAsleep = sleepsByDay && !DayLight::IsEvening(engine::Runtime::Get().clock.LocalTime());
        lids->SetActive(isAsleep);
        co_await engine::Seconds(mChance.Range(kLookAtLeast, kLookAtMost));
        lids->SetActive(true);
        co_await engine::Seconds(kBlinkSeconds);
    }
}

void TownAnimal::OnTap() {
    if (waving) StartRoutine(Wave());
    if (hides > 0) StartRoutine(Hide());
}

engine::Routine TownAnimal::Wave() {
    std::swap(body->sprite, waving);
    co_await engine::Seconds(kWaveSeconds);
    std::swap(body->sprite, waving);
}

engine::Routine TownAnimal::Hide() {
    engine::SceneObject& hidden = body->Object();
    if (!mPlace) mPlace = hidden.LocalPosition();  // a second tap finds the animal ducked
    engine::Tween::MoveLocal(hidden, *mPlace - engine::Vector3{0, hides, 0}, kDuckSeconds).Start();
    co_await engine::Seconds(kHideSeconds);
    engine::Tween::MoveLocal(body->Object(), *mPlace, kDuckSeconds).Start();
}

}  // namespace game
