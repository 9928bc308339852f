#pragma once

#include <vector>

#include "game/board/boosters/Booster.h"

namespace game {

// Explodes the area round each of the given cells.
class BombBooster final : public Booster {
  public:
    using Booster::Resolve;

    // Each block once, in the order of the cells; the walls of a cell follow its block.
    static std::vector<Tile*> GetExplosiveArea(const PuzzleBoard& board, int x, int y, int rangeID);
    static std::vector<Tile*> GetExplosiveArea(const PuzzleBoard& board, const std::vector<int>& cells,
                                               int explodeRange);

    void SetResolveData(PuzzleBoard& board, const std::vector<int>& tileArray, int rangeID, int effectIndex);
    virtual void Resolve(PuzzleBoard& board, int explodeCount, engine::Callback callback);

    const std::vector<engine::Ref<Tile>>& ExplosionTiles() const { return mExplosionTiles; }

  private:
    std::vector<engine::Ref<Tile>> mExplosionTiles;
};

}  // namespace game
