#include "game/board/elements/GoalMovement.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/board/play/Tile.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

constexpr int kFlyingOrder = 200;
constexpr float kPeakAbove = 0.01f;

const engine::DescribedClasses<GoalMovement> kClasses;

}  // namespace

void GoalMovement::Move(engine::Vector3 goalPosition, engine::Callback callback) {
    if (Tile* tile = Object().GetComponent<Tile>()) tile->SetSorting(kFlyingOrder);
    mGoalCallback = std::move(callback);
    StopAllRoutines();
    StartRoutine(MoveRoutine({goalPosition.x, goalPosition.y, 0}));
}

engine::Routine GoalMovement::MoveRoutine(engine::Vector3 goal) {
    const engine::Vector3 start{Object().LocalPosition().x, Object().LocalPosition().y, 0};
    const engine::Vector3 startScale = Object().LocalScale();
    const float magnitude = std::max(engine::Length(goal - start), 0.01f);
    if (Tile* tile = Object().GetComponent<Tile>()) {
        tile->PlayAnimation(BlockAnimType::Goal, BlockAnchor::Left);
    }
    co_await engine::Seconds(mGoalDelay);

    // The arc has its peak just above the higher end. The longer of its legs sets the pace, so that a throw
    // downwards takes no longer than one upwards.
    const float peak = std::max(start.y, goal.y) + kPeakAbove;
    const float rise = peak - start.y, leg = std::max(rise, peak - goal.y);
    const auto factor = static_cast<float>(engine::Runtime::Get().random.Range(3, 5));
    const float gravity = factor * leg / (mTime * mTime);
    const float upwards = std::sqrt(2 * gravity * rise);
    const float flight =
        (upwards + std::sqrt(std::max(0.0f, upwards * upwards - 2 * gravity * (goal.y - start.y)))) / gravity;
    const float sideways = (goal.x - start.x) / flight;

    const engine::Clock& clock = engine::Runtime::Get().clock;
    const engine::Nanoseconds begin = clock.GameTime();
    for (float t = 0; t <= flight; t = engine::ToSeconds(clock.GameTime() - begin)) {
        const engine::Vector3 place{start.x + sideways * t, start.y + upwards * t - gravity * t * t / 2, 0};
        Object().SetLocalPosition(place);
        const float done = std::clamp(1 - engine::Length(goal - place) / magnitude, 0.0f, 1.0f);
        Object().SetLocalScale(engine::Lerp(startScale, startScale * mGoalScale, done));
        co_await engine::NextFrame();
    }
    Object().SetLocalScale(startScale);
    RunOnce(mGoalCallback);
}

}  // namespace game
