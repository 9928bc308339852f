#pragma once

#include <memory>
#include <vector>

#include "game/board/play/Tile.h"
#include "game/board/play/TileSpawner.h"

namespace game {

// Scatters its blocks over the cells of its group when a level is laid out. It does nothing afterwards.
class RandomBlockSpawner final : public TileSpawner {
  public:
    using TileSpawner::TileSpawner;

    static std::vector<std::unique_ptr<RandomBlockSpawner>> CreateRandomBlockSpawners(const Level& level,
                                                                                      PuzzleBoard& board);
    // What the first of them has for this cell, or nothing.
    static Tile* CreateTileFromRandomSpawner(const std::vector<std::unique_ptr<RandomBlockSpawner>>& spawners,
                                             TileLayer layer, int x, int y);

    void Initialize(const Level& level, const LevelSpawner& spawner, int index) override;
    bool IsAvailable() const override { return false; }
    bool CreateTiles() override { return false; }

  private:
    void CreateRandomBlockList();
    Tile* CreateRandomTileFromLevel(TileLayer layer, int x, int y);

    std::vector<int> mRandomRanges;  // cells still to fill
    std::vector<int> mRandomBlocks;  // blocks still to place
};

}  // namespace game
