#pragma once

#include <span>
#include <vector>

#include "game/board/elements/ObstacleBlock.h"
#include "game/board/play/TileCollector.h"

namespace game {

class Level;

// A picture on the ground, below several cells. It is found once nothing lies on it in the layer above.
class PieceCollectBlock final : public ObstacleBlock, public CollectableBlock {
  public:
    DESCRIBE(PieceCollectBlock, ObstacleBlock)

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    void Destroy(bool isExplosion, bool isScore) override;
    void Reset() override;

    bool IsCollectCompleted() const override;
    std::vector<int> GetCollectRanges() const override { return CollectRanges; }
    std::span<const int> GetCoveredCells() const override { return CollectRanges; }
    bool IsCollectInRange(int tileIndex) const;
    void SetPosition(engine::Vector3 position) override;

  private:
    void InitCollectRanges();
    void OnLayerWasLoaded(Level& level);
    void RemoveCollectTileRefs();

    engine::Vector2 mCenter{};  // of its cells
    std::vector<int> CollectRanges;
};

}  // namespace game
