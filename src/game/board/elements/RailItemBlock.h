#pragma once

#include "game/board/elements/ObstacleBlock.h"
#include "game/board/play/BoardEvents.h"

namespace game {

struct TrainRailItemCollect : BoardEvent<int> {};  // the object of the item

// Whoever blows it up gets the next piece of rail.
class RailItemBlock final : public ObstacleBlock {
  public:
    DESCRIBE(RailItemBlock, ObstacleBlock)

    void Destroy(bool isExplosion, bool isScore) override;
};

}  // namespace game
