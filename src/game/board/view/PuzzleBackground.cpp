#include "game/board/view/PuzzleBackground.h"

#include "engine/core/SceneObject.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/view/TileGridMesh.h"

namespace game {
namespace {

constexpr float kCellSize = 110.5f;

}  // namespace

void PuzzleBackground::Initialize(PuzzleBoard* puzzleBoard) {
    if (!puzzleBoard) return;
    mPuzzleBoard = puzzleBoard;
    if (!mTileset) mTileset = std::make_shared<SimpleTileset>("simple_1");
}

void PuzzleBackground::OnLoadedLevel() {
    OnClosedLevel();
    const Level* level = mPuzzleBoard ? mPuzzleBoard->CurrentLevel() : nullptr;
    if (!level) return;

    TileGrid grid(level->width, level->height);
    for (int row = 0; row < grid.H(); ++row) {
        for (int column = 0; column < grid.W(); ++column) {
            grid.Set(row, column, !level->IsHole(column, grid.H() - 1 - row));  // levels count from the top
        }
    }
    const auto width = static_cast<float>(grid.W()), height = static_cast<float>(grid.H());
    mGridMesh = TileGridMesh::CreateInstance(mTileset, std::move(grid), true, true);
    engine::SceneObject& object = mGridMesh->Object();
    object.SetParent(&mPuzzleBoard->Object());
    object.SetLocalScale({kCellSize, kCellSize, kCellSize});
    object.SetLocalPosition({width * kCellSize * -0.5f, height * kCellSize * -0.5f, 0});
}

void PuzzleBackground::OnClosedLevel() {
    if (mGridMesh) mGridMesh->Destroy();
}

}  // namespace game
