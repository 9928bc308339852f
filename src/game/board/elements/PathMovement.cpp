#include "game/board/elements/PathMovement.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/motion/Tween.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

const engine::DescribedClasses<PathMovement> kClasses;

}  // namespace

void PathMovement::Move(const std::vector<engine::Vector3>& paths, float time, engine::Callback callback) {
    mPathQue.insert(mPathQue.end(), paths.begin(), paths.end());
    mArriveCallback = std::move(callback);
    StopAllRoutines();
    StartRoutine(MoveRoutine(time));
}

engine::Routine PathMovement::MoveRoutine(float time) {
    const float leg = mPathQue.empty() ? 0 : time / static_cast<float>(mPathQue.size());
    while (!mPathQue.empty()) {
        const engine::Vector3 next = mPathQue.front();
        mPathQue.pop_front();
        co_await engine::Tween::Move(Object(), next, leg).SetEase(engine::Ease::QuadIn).Start();
    }
    RunOnce(mArriveCallback);
}

}  // namespace game
