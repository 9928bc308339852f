#pragma once

#include <vector>

#include "game/board/elements/SpecialBlock.h"

namespace game {

// Line and area bombs: each takes the cells that its row's explode range names.
class SpecialBomb final : public SpecialBlock {
  public:
    DESCRIBE(SpecialBomb, SpecialBlock)

    std::vector<Tile*> Explode(bool isHandleMatches) override;
    engine::Routine Explode(bool isHandleMatches, ExplodeTiles explodeTiles) override;
    BombShake GetExplosionShake() const override;
};

}  // namespace game
