#include "game/board/view/PuzzleBackground.h"

#include "engine/core/SceneObject.h"
#include "game/board/view/PuzzleCoreConstants.h"
#include "game/board/view/TileGridMesh.h"

namespace game {

void PuzzleBackground::OnLoadedLevel(TileGrid cells) {
    OnClosedLevel();
    if (!mTileset) mTileset = std::make_shared<SimpleTileset>("simple_1");
    const auto width = static_cast<float>(cells.W()), height = static_cast<float>(cells.H());
    mGridMesh = TileGridMesh::CreateInstance(mTileset, std::move(cells), true, true);
    engine::SceneObject& object = mGridMesh->Object();
    object.SetParent(&Object());
    object.SetLocalScale({CellSize, CellSize, CellSize});
    object.SetLocalPosition({width * CellSize * -0.5f, height * CellSize * -0.5f, 0});
}

void PuzzleBackground::OnClosedLevel() {
    if (mGridMesh) mGridMesh->Destroy();
}

}  // namespace game
