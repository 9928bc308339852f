#include "game/board/boosters/RegenBooster.h"

#include "game/board/play/PuzzleBoard.h"

namespace game {

void RegenBooster::Resolve(PuzzleBoard* board, int effectIndex, engine::Callback callback) {
    if (!board) {
        if (callback) callback();
        return;
    }
    board->OnStartRegenLevel(
        [board = engine::Ref<PuzzleBoard>(board), callback = std::move(callback)] {
            if (board) board->OnEndRegenLevel();
            if (callback) callback();
        },
        true, effectIndex);
}

}  // namespace game
