#include "game/board/elements/RecoveryStepBlock.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

constexpr int kRecoveryFx = 119836;

const engine::DescribedClasses<RecoveryStepBlock> kClasses;

}  // namespace

void RecoveryStepBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                               TileLayer layer) {
    ObstacleBlock::Create(board, x, y, index, group, shield, layer);
    mIgnoreRecovery = false;
    mCumulativeTurnCount = 0;
    board.GetEvent<LevelRearrangeEndEvent>()->AddListener<&RecoveryStepBlock::OnLevelWasRearranged>(*this);
}

int RecoveryStepBlock::CalcExplodeDamage(int hitCount) {
    const int excess = ObstacleBlock::CalcExplodeDamage(hitCount);
    if (excess <= 0) mIgnoreRecovery = true;
    return excess;
}

void RecoveryStepBlock::OnLevelWasRearranged(bool isPerformMove) {
    if (!isPerformMove || !IsAvailable() || !IsRecoverableCyclic(++mCumulativeTurnCount)) return;
    MoveRecoveryTransition();
    mIgnoreRecovery = false;
    mCumulativeTurnCount = 0;
}

void RecoveryStepBlock::MoveRecoveryTransition() {
    if (!IsRecoverableTransition()) return;
    PlayRowEffect(kRecoveryFx);
    --CurrentTransStep;
    SetTransitionAnimation(CurrentTransStep, false);
}

}  // namespace game
