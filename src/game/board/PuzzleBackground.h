#pragma once

#include "engine/core/Component.h"
#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"
#include "engine/render/MeshRenderer.h"

namespace game {

class Level;
class PuzzleBoard;

// The tray behind the blocks: a square for every cell, and a frame around them all, holes included.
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

// The tray in units of one cell, from the lower left corner of the level. Its picture is a sheet of 4 x 4
// tiles with two pixels around each: two plain cells, and the frame as an empty cell sees it beside full
// ones.
engine::Mesh MakeTray(const Level& level, int textureSize);

}  // namespace game
