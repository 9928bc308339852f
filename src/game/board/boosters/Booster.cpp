#include "game/board/boosters/Booster.h"

#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {

Tile* Booster::GetHitTile(const PuzzleBoard& board, int cell) {
    const Level* level = board.CurrentLevel();
    if (!level || !level->IsInOfRange(cell)) return nullptr;
    return board.GetSpecialExplodeTile(cell % level->width, cell / level->width, ExplodeType::General);
}

}  // namespace game
