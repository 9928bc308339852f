#pragma once

#include <deque>
#include <vector>

#include "engine/core/Function.h"
#include "engine/core/Math.h"
#include "game/board/elements/TileMovement.h"

namespace game {

// Carries its object once round a ring of others.
class SliderMovement final : public TileMovement {
  public:
    DESCRIBE(SliderMovement, TileMovement)

    void Move(const std::vector<engine::SceneObject*>& list, int num,
              engine::Callback callback);  // ends at num

  private:
    engine::Routine MoveRoutine();

    std::deque<engine::Vector3> mSlidingPosQue;
    engine::Callback mArriveCallback;
};

}  // namespace game
