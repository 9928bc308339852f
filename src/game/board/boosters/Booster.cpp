#include "game/board/boosters/Booster.h"

#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {

Tile* Booster::GetHitTile(const PuzzleBoard& board, int cell) {
    const Level* level = board.CurrentLevel();
    if (!level || !level->IsInOfRange(cell)) return nullptr;
    const auto [x, y] = level->PlaceOf(cell);
    return board.GetSpecialExplodeTile(x, y, ExplodeType::General);
}

}  // namespace game
