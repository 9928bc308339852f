#pragma once

#include "game/board/elements/ObstacleBlock.h"

namespace game {

// When its last layer goes, some fruits on the board turn into what was in it.
class WrappedBlock final : public ObstacleBlock {
  public:
    DESCRIBE(WrappedBlock, ObstacleBlock)

    void Destroy(bool isExplosion, bool isScore) override;

  private:
    bool GenerateWrapTiles();
    void ShowGenerateFx(engine::Vector3 position);
};

}  // namespace game
