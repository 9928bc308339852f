#include "game/board/PlainStage.h"

#include <utility>

#include "engine/core/SceneObject.h"
#include "engine/platform/Input.h"
#include "game/board/play/StageAward.h"

namespace game {

bool PlainStage::Start(std::vector<int> levels, int moves) {
    StageTableBase stage;
    stage.limitValue = moves;
    StageMapTable map;
    map.mapId = std::move(levels);
    return Start(stage, map);
}

bool PlainStage::Start(const StageTableBase& stage, const StageMapTable& map, IPuzzleScreen* screen) {
    if (screen) mShown = screen;
    auto& boards = engine::SceneObject::Create("boards", &Object()).AddComponent<PuzzleBoardScroller>();
    if (!CreateBoards(MakeRow(stage), MakeRow(map), boards)) return false;
    BeginCount(stage.limitValue);
    boards.StartPhase([this] {
        CurrentBoard()->OnStartPhase(mScroller->CurrentPhaseNum);
        StartPlay();
    });
    return true;
}

PuzzleBoard* PlainStage::CurrentBoard() const {
    return mScroller ? mScroller->GetCurPhaseBoard() : nullptr;
}

void PlainStage::OnEnabled() {
    engine::Runtime::Get().AddSystem(*this, {engine::FrameStep::WidgetEvents});
}

void PlainStage::OnDisabled() {
    engine::Runtime::Get().RemoveSystem(*this);
}

void PlainStage::RunStep(engine::FrameStep) {
    PuzzleBoard* board = CurrentBoard();
    if (board && board->CurrentlyAwarding() && engine::Input::Get().IsPointerPressed()) {
        board->AddPBCondition(PBCondiType::AwardSkiped);
    }
    if (mState == StageState::Started && board) board->HandleInput();
}

void PlainStage::OnWon(bool hasAward) {
    if (hasAward) return mBoard->Award().AwardSpecialBlocks();
    mResult = Result::Won;
}

void PlainStage::OpenResultPopup(short result, engine::Callback) {
    mState = StageState::Finished;
    mResult = result == 1 ? Result::Won : Result::Lost;
}

}  // namespace game
