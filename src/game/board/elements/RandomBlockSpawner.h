#pragma once

#include <vector>

#include "game/board/play/Tile.h"
#include "game/board/play/TileSpawner.h"

namespace game {

// Scatters its blocks over the cells of its group when a level is laid out. It does nothing afterwards.
class RandomBlockSpawner final : public TileSpawner {
  public:
    using TileSpawner::TileSpawner;

    void Initialize(const Level& level, const LevelSpawner& spawner, int index) override;
    bool IsAvailable() const override { return false; }
    bool CreateTiles() override { return false; }
    bool IsRandom() const override { return true; }
    Tile* CreateRandomTileFromLevel(TileLayer layer, int x, int y) override;

  private:
    void CreateRandomBlockList();

    std::vector<int> mRandomRanges;  // cells still to fill
    std::vector<int> mRandomBlocks;  // blocks still to place
};

}  // namespace game
