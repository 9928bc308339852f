#pragma once

#include "engine/core/Ref.h"
#include "engine/widgets/Widget.h"
#include "game/board/play/Tile.h"

namespace game {

class PuzzleBoard;

// Finds the next place to touch to use an item: its button, then a block, then the button that uses it.
class TutorialItem {
  public:
    static bool IsAiming();
    static engine::Widget* Button();  // of the first item that the player has
    engine::Vector3 Target(PuzzleBoard& board);

  private:
    engine::Ref<Tile> mBlock;
};

}  // namespace game
