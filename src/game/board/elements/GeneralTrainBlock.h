#pragma once

#include "game/board/elements/TrainBlock.h"

namespace game {

// Drives one cell for each hit that any of its cars takes.
class GeneralTrainBlock final : public TrainBlock {
  public:
    DESCRIBE(GeneralTrainBlock, TrainBlock)
    GeneralTrainBlock() : TrainBlock(TrainType::General) {}

    int CalcExplodeDamage(int hitCount) override;

  protected:
    void DoMovement() override;
    void UpdateMoveCount() override;
    bool IsNextMovementCheck() const override { return NextMoveCount > 0; }
};

}  // namespace game
