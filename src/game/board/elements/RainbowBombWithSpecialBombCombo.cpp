#include "game/board/elements/RainbowBomb.h"
#include "game/board/elements/SpecialBomb.h"
#include "game/board/play/GeneratedExplosions.h"
#include "game/board/play/PuzzleBoard.h"

namespace game {
namespace {

constexpr float kDelay = 0.35f;

// The rainbow swallows the bomb and makes more of its kind out of fruit.
class RainbowBombWithSpecialBombCombo final : public Combo {
  public:
    static bool IsMatching(Tile& tileA, Tile& tileB) {
        if (!IsPairOf<RainbowBomb, SpecialBomb>(tileA, tileB)) return false;
        const auto* rainbow = dynamic_cast<RainbowBomb*>(&tileA);
        return (rainbow ? *rainbow : static_cast<RainbowBomb&>(tileB)).IsExistSpawpingBlocks();
    }

    bool IsSwapping() const override { return false; }

    void Resolve(PuzzleBoard& board) override {
        Combo::Resolve(board);
        auto* rainbow = Find<RainbowBomb>();
        auto* bomb = Find<SpecialBomb>();
        if (!rainbow || !bomb) return board.Generated().ExplodeGeneratedTiles({}, 0, {});
        rainbow->SetMatchBlock(bomb);
        board.DestroyTile(bomb, true);
        board.Generated().ExplodeGeneratedTiles({rainbow}, kDelay, {});
    }
};

const ComboDetector::Known<RainbowBombWithSpecialBombCombo> kKnown(3);

}  // namespace
}  // namespace game
