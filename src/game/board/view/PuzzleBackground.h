#pragma once

#include <memory>

#include "engine/core/Component.h"
#include "game/board/view/Tileset.h"

namespace game {

class PuzzleBoard;
class TileGridMesh;

// The tray behind the blocks: a square for every cell, and a frame around them all, holes included.
class PuzzleBackground final : public engine::Component {
  public:
    DESCRIBE(PuzzleBackground, engine::Component)

    void Initialize(PuzzleBoard* puzzleBoard);
    void OnLoadedLevel();
    void OnClosedLevel();

  private:
    std::shared_ptr<const Tileset> mTileset;
    engine::Ref<TileGridMesh> mGridMesh;
    PuzzleBoard* mPuzzleBoard = nullptr;
};

}  // namespace game
