#pragma once

#include "game/board/elements/ObstacleBlock.h"

namespace game {

// When its last layer goes, what was in it takes the place of some fruits on the board.
class WrappedBlock final : public ObstacleBlock {
  public:
    DESCRIBE(WrappedBlock, ObstacleBlock)

    void Destroy(bool isExplosion, bool isScore) override;

  private:
    bool GenerateWrapTiles();
    void ShowGenerateFx(engine::Vector3 position);
};

}  // namespace game
