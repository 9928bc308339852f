#pragma once

#include <memory>
#include <vector>

#include "game/board/play/Tile.h"

namespace game {

struct ObstacleTileCache : TileCache {
    void Update(const Tile& tile) override;

    int transStep = 1;
    int maxShield = 1;  // of a LargeBlock
    DESCRIBE(ObstacleTileCache, TileCache, transStep, maxShield)
};

// Takes as many hits as its row has steps, and changes its look with each of them. Crates, frost and cloth
// are plain ones; all other obstacles derive from it.
class ObstacleBlock : public Tile {
  public:
    DESCRIBE(ObstacleBlock, Tile)

    int CurrentTransStep = 1;

    // The animator's value for a step of the row; 0: the look stays.
    int GetCurrentAinmStep() const;
    void SetTransitionAnimation(int step, bool skipPlay);
    void OnMoveCollectInside(const Tile* collectBlock);  // something hides in it now, or nothing does
    void NotifyExplodeLayer();  // tells the other blocks on its cell that it took a hit

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    void Destroy(bool isExplosion, bool isScore) override;
    void Reset() override;
    void CreateFromCache(PuzzleBoard& board, const TileCache& cache) override;
    std::unique_ptr<TileCache> CreateCache() const override;

    bool IsFinalTransition() const override { return CurrentTransStep >= TileData.transitionStep; }
    bool IsMovableTransition(int step) const override {
        return CurrentTransStep + step < TileData.transitionStep;
    }
    int MoveNextTransition(int step) override;
    int GetTransitionRemainStep() const override;
    void ResetGroupID() override { GroupID = 0; }

    int CalcExplodeDamage(int hitCount) override;

  private:
    void FoundCollectBlock();
};

}  // namespace game
