#include "game/board/elements/ClimbTailBlock.h"

#include "engine/core/DescribeClasses.h"
#include "game/board/elements/ClimbHeadBlock.h"

namespace game {
namespace {

const engine::DescribedClasses<ClimbTailBlock> kClasses;

}  // namespace

void ClimbTailBlock::SetHeadBlock(ClimbHeadBlock* headBlock) {
    mClimbHeadBlock = headBlock;
}

ClimbHeadBlock* ClimbTailBlock::GetHeadBlock() const {
    return static_cast<ClimbHeadBlock*>(mClimbHeadBlock.Get());
}

void ClimbTailBlock::Create(PuzzleBoard& board, int x, int y, int index, int group, int shield,
                            TileLayer layer) {
    SetHeadBlock(nullptr);
    ObstacleBlock::Create(board, x, y, index, group, shield, layer);
}

void ClimbTailBlock::Destroy(bool isExplosion, bool isScore) {
    if (IsDestroyed()) return;
    if (ClimbHeadBlock* head = GetHeadBlock()) head->OnTailTileGone(*this);
    SetHeadBlock(nullptr);
    ObstacleBlock::Destroy(isExplosion, isScore);
}

void ClimbTailBlock::Reset() {
    SetHeadBlock(nullptr);
    ObstacleBlock::Reset();
}

std::vector<Tile*> ClimbTailBlock::Explode(bool isHandleMatches) {
    std::vector<Tile*> taken = ObstacleBlock::Explode(isHandleMatches);
    ClimbHeadBlock* head = GetHeadBlock();
    if (head && head->IsAvailable()) head->OnExplodeTailTile(taken);
    return taken;
}

}  // namespace game
