#include "game/board/play/Combo.h"

#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {

bool Combo::Swapping(PuzzleBoard& board, int idxA, int idxB) {
    const Level* level = board.CurrentLevel();
    if (!level || !mTileA || !mTileB) return false;
    if (!IsSwapping() && !IsSpecialBlock(mTileB.Get(), false)) return false;
    board.SetCenterTile(mTileB.Get(), idxA % level->width, idxA / level->width, true);
    board.SetCenterTile(mTileA.Get(), idxB % level->width, idxB / level->width, true);
    return IsSwapping();
}

void Combo::Resolve(PuzzleBoard& /*board*/) {
    for (const engine::Ref<Tile>& tile : {mTileA, mTileB}) {
        if (tile) tile->SetHighlight(false);
    }
}

// No blocks that combine exist yet.
std::unique_ptr<Combo> ComboDetector::GetCombo(Tile& /*tileA*/, Tile& /*tileB*/) const {
    return nullptr;
}

}  // namespace game
