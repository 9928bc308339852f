#include "game/board/elements/SliderMovement.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/motion/Tween.h"
#include "game/board/play/Tile.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

constexpr int kFlyingOrder = 200;
constexpr float kLegSeconds = 0.15f;

const engine::DescribedClasses<SliderMovement> kClasses;

}  // namespace

void SliderMovement::Move(const std::vector<engine::SceneObject*>& list, int num, engine::Callback callback) {
    const int count = static_cast<int>(list.size());
    for (int step = 1; step <= count; ++step) {
        const engine::SceneObject* stop = list[static_cast<std::size_t>((num + step) % count)];
        if (stop) mSlidingPosQue.push_back(stop->Position());
    }
    if (Tile* tile = Object().GetComponent<Tile>()) tile->SetSorting(kFlyingOrder);
    mArriveCallback = std::move(callback);
    StopAllRoutines();
    StartRoutine(MoveRoutine());
}

engine::Routine SliderMovement::MoveRoutine() {
    while (!mSlidingPosQue.empty()) {
        const engine::Vector3 next = mSlidingPosQue.front();
        mSlidingPosQue.pop_front();
        co_await engine::Tween::Move(Object(), next, kLegSeconds).Start();
    }
    RunOnce(mArriveCallback);
}

}  // namespace game
