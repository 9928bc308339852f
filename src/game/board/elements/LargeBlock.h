#pragma once

#include <span>
#include <vector>

#include "game/board/elements/ObstacleBlock.h"

namespace game {

class Level;

// An obstacle that covers a rectangle of cells: it lies on the upper left one and takes the others once the
// whole level is there. Whatever hits one of them hits it. Its shield holds all of its hits but the last,
// and the number on it counts all of them.
class LargeBlock : public ObstacleBlock {
  public:
    DESCRIBE(LargeBlock, ObstacleBlock)

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    void Destroy(bool isExplosion, bool isScore) override;
    void Reset() override;

    int GetTransitionRemainStep() const override { return 0; }
    std::span<const int> GetCoveredCells() const override { return mTileCodinates; }
    bool InnerCoord(int x, int y) const;

    int CalcExplodeDamage(int hitCount) override;
    void SetPosition(engine::Vector3 position) override;
    void ExplodeLocked() override;
    void ExplodeUnlocked() override;

  protected:
    virtual void OnLayerWasLoaded(Level& level);
    bool RemoveTileCodinates();  // gives back the cells; false when it had none

  private:
    void LeaveLoading();

    int mWidth = 2;
    int mHeight = 2;
    std::vector<int> mTileCodinates;  // its corners, which are all of its cells up to 2 x 2
    std::vector<engine::Ref<engine::SceneObject>> mRangeExplodeLockedEffects;
};

// A machine that wants many hits. It does nothing but take them.
class VendingBlock final : public LargeBlock {
  public:
    DESCRIBE(VendingBlock, LargeBlock)
};

}  // namespace game
