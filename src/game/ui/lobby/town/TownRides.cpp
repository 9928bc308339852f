#include "game/ui/lobby/town/TownRides.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

constexpr float kFastSeconds = 3, kFaster = 3;
constexpr float kHopHeight = 10, kHopDegrees = 45;  // a hop lasts an eighth of a round
constexpr float kScaleBehind = 0.82f;

}  // namespace

void TownRide::OnTap() {
    mFastSeconds = kFastSeconds;
}

void TownRide::OnUpdate() {
    const float seconds = engine::Runtime::Get().clock.GameFrameTime();
    mDegrees = std::fmod(mDegrees + speed * (mFastSeconds > 0 ? kFaster : 1) * seconds, 360.0f);
    mFastSeconds -= seconds;
    Turn(mDegrees);
}

void TownWheel::Turn(float degrees) {
    wheel->SetLocalEuler({0, 0, degrees});
    for (engine::SceneObject* gondola : wheel->Children()) gondola->SetLocalEuler({0, 0, -degrees});
}

void TownCarousel::Turn(float degrees) {
    std::vector<float> angles;
    for (std::size_t i = 0; i < horses.size(); ++i) {
        angles.push_back((degrees + 360 * static_cast<float>(i) / static_cast<float>(horses.size())) *
                         engine::kDegreesToRadians);
    }
    std::ranges::sort(angles, std::greater(), [](float angle) { return std::sin(angle); });
    for (std::size_t i = 0; i < horses.size(); ++i) {
        const float height = std::sin(angles[i]);  // 1: behind the column
        const float hop = std::abs(std::sin(angles[i] * 180 / kHopDegrees)) * kHopHeight;
        const float scale = engine::Lerp(1, kScaleBehind, (1 + height) / 2);
        horses[i]->SetLocalPosition({radius.x * std::cos(angles[i]), radius.y * height + hop, 0});
        horses[i]->SetLocalScale({height > 0 ? -scale : scale, scale, 1});
    }
}

}  // namespace game
