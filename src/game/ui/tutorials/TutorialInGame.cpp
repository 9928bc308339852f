#include "game/ui/tutorials/TutorialInGame.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Layers.h"
#include "game/flow/UIEvent.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/ui/tutorials/UITutorialStory.h"

namespace game {
namespace {

const engine::DescribedClasses<TutorialStepBase, TutorialInGame, TutorialMove, UITutorialStory> kClasses;

constexpr int kFirstMatch = 500001;  // three in a row will do; later ones teach what more can make

PuzzleBoard* Board() {
    return PuzzleStageManager::Instance()->CurrentPhaseBoard();
}

void SetLayerOfTree(engine::SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (engine::SceneObject* child : object.Children()) SetLayerOfTree(*child, layer);
}

}  // namespace

void TutorialInGame::OnCreated() {
    TutorialStepBase::OnCreated();
    UIEvent::AddEvent<EventStageHandleInputDrag, &TutorialInGame::OnMoveMade>(*this);
}

void TutorialInGame::PreRunNextStepAction() {
    mGoesOnWhenSaid = true;
    mIsPlayersTurn = IsWordless(mStartIndex);
    HoldBoard(!mIsPlayersTurn);
}

// The board may be mixed while the hand is there, or a bomb be tapped: then another move is shown.
void TutorialInGame::OnUpdate() {
    PuzzleBoard* board = Board();
    if (!mMove || !board) return;
    const bool isReady = board->CurrentlyHandleInput() &&
                         (mMove->IsPossible(*board) || mMove->Find(*board, Index() == kFirstMatch));
    mMove->Object().SetActive(isReady);
    if (isReady && mIsPlayersTurn) {
        if (!mLimitedBoard) TileInputOn(*board, mMove->Cells());
    } else {
        AllTileInputOn();
    }
}

void TutorialInGame::OnMoveMade() {
    if (mLimitedBoard) RunNextStep();
}

void TutorialInGame::HoldBoard(bool isHeld) {
    if (std::exchange(mHoldsBoard, isHeld) == isHeld) return;
    PuzzleStageManager::Instance()->OnChangedBoostMode(
        isHeld ? BoosterModeType::ActionMode : BoosterModeType::ActionExit, nullptr);
}

// --- Which blocks can be touched. They go back to their pools with the layer that they have, so it is theirs
// again before any explodes.

void TutorialInGame::TileInputOn(PuzzleBoard& board, std::span<const int> cells) {
    mLimitedBoard = &board;
    ChangeInputLayer(board, cells);
}

void TutorialInGame::AllTileInputOn() {
    if (mLimitedBoard) ChangeInputLayer(*mLimitedBoard, {});
    mLimitedBoard = nullptr;
}

void TutorialInGame::ChangeInputLayer(const PuzzleBoard& board, std::span<const int> cells) {
    const int open = engine::LayerNumber("PuzzleBlock"), closed = engine::LayerNumber("TutorialBlock");
    for (Tile* tile : board.CenterLayer()) {
        if (!tile) continue;
        const bool isOpen = cells.empty() || std::ranges::find(cells, tile->GetCoord()) != cells.end();
        SetLayerOfTree(tile->Object(), isOpen ? open : closed);
    }
}

void TutorialInGame::Close() {
    AllTileInputOn();
    mIsPlayersTurn = false;
    HoldBoard(false);
    if (mMove) mMove->Object().SetActive(false);
    TutorialStepBase::Close();
}

// Also when the stage hides its windows without closing them.
void TutorialInGame::OnDisabled() {
    AllTileInputOn();
    TutorialStepBase::OnDisabled();
}

}  // namespace game
