#pragma once

#include "game/board/elements/ObstacleBlock.h"

namespace game {

// Heals by a step every few moves of the player, unless it was hit meanwhile.
class RecoveryStepBlock final : public ObstacleBlock {
  public:
    DESCRIBE(RecoveryStepBlock, ObstacleBlock)

    void Create(PuzzleBoard& board, int x, int y, int index, int group, int shield, TileLayer layer) override;
    int CalcExplodeDamage(int hitCount) override;

    bool IsRecoverableCyclic(int turnCount) const { return turnCount >= TileData.intervalTurn; }
    bool IsRecoverableTransition() const { return CurrentTransStep >= 2 && !mIgnoreRecovery; }

  private:
    void OnLevelWasRearranged(bool isPerformMove);
    void MoveRecoveryTransition();

    bool mIgnoreRecovery = false;  // hit since it last had its turn
    int mCumulativeTurnCount = 0;  // moves since then
};

}  // namespace game
