#include "game/board/elements/ColorBlock.h"
#include "game/board/elements/RainbowBomb.h"
#include "game/board/play/GeneratedExplosions.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

// The rainbow takes every block of the colour.
class RainbowBombWithColorCombo final : public Combo {
  public:
    static bool IsMatching(Tile& tileA, Tile& tileB) {
        return IsPairOf<RainbowBomb, ColorBlock>(tileA, tileB);
    }

    void Resolve(PuzzleBoard& board) override {
        Combo::Resolve(board);
        auto* rainbow = Find<RainbowBomb>();
        auto* block = Find<ColorBlock>();
        // Without a colour nothing explodes, but the turn still comes to its end.
        if (!rainbow || !block || block->color == BlockColor::None) {
            return board.Generated().ExplodeGeneratedTiles({}, 0, {});
        }
        rainbow->SetMatchBlock(block);
        board.Generated().ExplodeGeneratedTiles({rainbow}, 0, {});
    }
};

const ComboDetector::Known<RainbowBombWithColorCombo> kKnown(2);

}  // namespace
}  // namespace game
