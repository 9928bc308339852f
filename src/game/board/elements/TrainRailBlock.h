#pragma once

#include "game/board/elements/ObstacleBlock.h"

namespace game {

// A piece of rail. It turns itself so that it joins its neighbours in the rail group of its cell.
class TrainRailBlock final : public ObstacleBlock {
  public:
    DESCRIBE(TrainRailBlock, ObstacleBlock)

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    bool ExplodesWithGroup() const override { return false; }  // its group is a rail

  private:
    void JoinRail();
};

}  // namespace game
