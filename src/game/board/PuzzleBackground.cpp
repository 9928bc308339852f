#include "game/board/PuzzleBackground.h"

#include "engine/core/SceneObject.h"
#include "game/board/PuzzleBoard.h"

namespace game {

void PuzzleBackground::Initialize(PuzzleBoard* puzzleBoard) {
    if (puzzleBoard) mPuzzleBoard = puzzleBoard;
}

void PuzzleBackground::OnLoadedLevel() {
    OnClosedLevel();
}

void PuzzleBackground::OnClosedLevel() {
    if (mGridMesh) mGridMesh->Destroy();
}

}  // namespace game
