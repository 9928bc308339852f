#pragma once

#include <span>

#include "game/board/play/PuzzleBoard.h"
#include "game/ui/tutorials/TutorialMove.h"
#include "game/ui/tutorials/TutorialStepBase.h"

namespace game {

// Teaches on the board. While something is said, the board takes no touches; a step without words is the
// player's turn: a hand shows him a move, and that one he can make.
class TutorialInGame final : public TutorialStepBase {
  public:
    engine::Ref<TutorialMove> mMove;
    DESCRIBE(TutorialInGame, TutorialStepBase, mMove)

    void Close() override;

  protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void PreRunNextStepAction() override;

  private:
    void OnMoveMade();
    void HoldBoard(bool isHeld);
    void TileInputOn(PuzzleBoard& board, std::span<const int> cells);
    void AllTileInputOn();
    static void ChangeInputLayer(const PuzzleBoard& board, std::span<const int> cells);  // none: all of them

    bool mHoldsBoard = false;
    bool mIsPlayersTurn = false;
    engine::Ref<PuzzleBoard> mLimitedBoard;  // not all of its blocks can be touched
};

}  // namespace game
