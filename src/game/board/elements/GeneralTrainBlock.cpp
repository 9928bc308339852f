#include "game/board/elements/GeneralTrainBlock.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/BoardHost.h"

namespace game {
namespace {

constexpr int kHitSound = 10311;

const engine::DescribedClasses<GeneralTrainBlock> kClasses;

}  // namespace

int GeneralTrainBlock::CalcExplodeDamage(int hitCount) {
    if (!mHasArrived) {
        BoardHost::Get().PlaySound(kHitSound);
        static_cast<GeneralTrainBlock&>(FirstTrain()).UpdateMoveCount();
    }
    return TrainBlock::CalcExplodeDamage(hitCount);
}

void GeneralTrainBlock::DoMovement() {
    if (IsHeadTrain()) UpdateMovement();
}

void GeneralTrainBlock::UpdateMoveCount() {
    if (IsAvailable()) ++NextMoveCount;
}

}  // namespace game
