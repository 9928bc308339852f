#pragma once

#include "engine/core/Component.h"

namespace game {

class PuzzleBoard;

// The tray behind the blocks: it covers every cell and frames them, holes included.
class PuzzleBackground : public engine::Component {
  public:
    DESCRIBE(PuzzleBackground, engine::Component)

    void Initialize(PuzzleBoard* puzzleBoard);
    void OnLoadedLevel();
    void OnClosedLevel();

  private:
    PuzzleBoard* mPuzzleBoard = nullptr;
    engine::Ref<engine::SceneObject> mGridMesh;
};

}  // namespace game
