#include "game/board/elements/OpenFruits.h"

#include "game/board/play/PuzzleBlockExtension.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {

std::vector<Tile*> CollectOpenFruits(const PuzzleBoard& board) {
    std::vector<Tile*> fruits;
    for (Tile* tile : board.CenterLayer()) {
        if (IsAvailableColorBlock(tile) && tile->IsReshuffled() && !tile->IsExistUpperTile() &&
            board.IsAvailableColor(tile)) {
            fruits.push_back(tile);
        }
    }
    return fruits;
}

}  // namespace game
