#include "game/board/elements/ObstacleBlock.h"
#include "game/board/elements/SpecialBomb.h"
#include "game/board/play/GeneratedExplosions.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

// The bomb and the obstacle change places, and the bomb goes off.
class SpecialBombWithObstacleCombo final : public Combo {
  public:
    static bool IsMatching(Tile& tileA, Tile& tileB) {
        if (!IsPairOf<SpecialBomb, ObstacleBlock>(tileA, tileB)) return false;
        const bool isObstacleA = dynamic_cast<ObstacleBlock*>(&tileA) != nullptr;
        return (isObstacleA ? tileA : tileB).IsMoveable();
    }

    void Resolve(PuzzleBoard& board) override {
        Combo::Resolve(board);
        board.Generated().ExplodeGeneratedTiles({Find<SpecialBomb>()}, 0, {});
    }
};

const ComboDetector::Known<SpecialBombWithObstacleCombo> kKnown(5);

}  // namespace
}  // namespace game
