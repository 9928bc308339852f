#include "game/board/PlainStage.h"

#include <algorithm>
#include <cmath>

#include "engine/core/SceneObject.h"
#include "engine/platform/Input.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/board/play/PuzzleYieldInstruction.h"
#include "game/board/play/StageAward.h"
#include "game/foundation/Math.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/GameTableManager.h"

namespace game {
namespace {

constexpr int kMostRegens = 3;  // without a hint between them

}  // namespace

bool PlainStage::Start(std::vector<int> levels, int moves) {
    StageTableBase stage;
    stage.limitValue = moves;
    StageMapTable map;
    map.mapId = std::move(levels);
    return Start(stage, map);
}

bool PlainStage::Start(const StageTableBase& stage, const StageMapTable& map, IPuzzleScreen* screen) {
    mStage = stage;
    mMap = map;
    if (screen) mShown = screen;
    mScroller = &engine::SceneObject::Create("boards", &Object()).AddComponent<PuzzleBoardScroller>();
    if (!mScroller->CreateBoards(*this)) return false;

    mScore.SetBoardScroller(mScroller);
    mScore.Reset();
    mScore.InitLevel();
    mShown->InitLevel(mStage, mMap, mScroller->GetPhaseTotalGoalList());
    SetLimit(mStage.limitValue);
    mScroller->StartPhase([this] {
        mState = State::Started;
        CurrentBoard()->OnStartPhase(mScroller->CurrentPhaseNum);
        CurrentBoard()->OnStartGame();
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
    if (mState == State::Started && board) board->HandleInput();
}

void PlainStage::SetLimit(int limit) {
    mLimit = std::max(0, limit);
    mShown->SetLimit(mLimit);
}

void PlainStage::UpdateScore(int score) {
    mScore.score += score;
    mShown->SetScore(mScore.score);
}

// --- The end

bool PlainStage::IsGoalsComplete() const {
    const PuzzleBoard* board = CurrentBoard();
    return board && board->CurrentLevel() && mScore.CheckCollectGoalsComplete(*board->CurrentLevel());
}

void PlainStage::CheckEndGame() {
    if (IsOver() || mState == State::ChangesPhase) return;
    mEndCheck.Stop();
    mEndCheck = StartRoutine(CheckEndRoutine());
}

engine::Routine PlainStage::CheckEndRoutine() {
    const bool isOutOfMoves = mLimit <= 0;
    if (isOutOfMoves || IsGoalsComplete()) mState = State::Paused;
    co_await PuzzleYieldInstruction::WaitWhileRegenSync(CurrentBoard());
    co_await PuzzleYieldInstruction::WaitWhileApplyGravitySync(CurrentBoard());
    if (IsOver()) co_return;
    if (!IsGoalsComplete()) {
        if (isOutOfMoves) End(State::Lost);
    } else if (mScroller->IsLastPhase()) {
        Win();
    } else {
        StartNextPhase();
    }
}

void PlainStage::Win() {
    if (!AwardSpecialBlocks || mStage.limitType != LimitType::Moves) return End(State::Won);
    mState = State::Paused;
    CurrentBoard()->Award().AwardSpecialBlocks();
}

// Each move is worth a little more than the one before.
int PlainStage::UpdateBonusScore(int turnCount) {
    const auto& settings = GameTableManager::SystemConf();
    const float base = settings && settings->awardBonusScore > 0 ? settings->awardBonusScore : 500;
    const float growth = settings && settings->awardRatioRevise > 0 ? settings->awardRatioRevise : 1.1f;
    const auto power = static_cast<float>(std::max(0, turnCount - 1));
    const int bonus = Math::RoundFromZeroToInt(base * std::pow(growth, power));
    UpdateScore(bonus);
    return bonus;
}

void PlainStage::StartNextPhase() {
    mState = State::ChangesPhase;
    mRegenCount = 0;
    CurrentBoard()->OnEndPhase();
    mScroller->NextPhase([this] {
        mState = State::Started;
        CurrentBoard()->OnStartPhase(mScroller->CurrentPhaseNum);
        mShown->SetPhase(mScroller->CurrentPhaseNum);
    });
}

void PlainStage::LoseGame(float) {
    End(State::Lost);
}

void PlainStage::OpenResultPopup(short result, engine::Callback) {
    End(result == 1 ? State::Won : State::Lost);
}

void PlainStage::End(State result) {
    if (IsOver()) return;
    mState = result;
    if (PuzzleBoard* board = CurrentBoard()) board->OnEndGame(true);
}

// --- Reshuffles

void PlainStage::StartRegenLevel() {
    if (mState != State::Started || CurrentBoard()->IsLevelRegening()) return;
    mState = State::Paused;
    if (mRegenCount >= kMostRegens) return LoseGame(0);
    StartRoutine(RegenRoutine());
}

engine::Routine PlainStage::RegenRoutine() {
    co_await PuzzleYieldInstruction::WaitWhileApplyGravitySync(CurrentBoard());
    if (CurrentBoard()->IsNeedRegenLevel()) {
        ++mRegenCount;
        const auto goOn = [this] {
            if (mState == State::Paused) mState = State::Started;
        };
        CurrentBoard()->OnStartRegenLevel(
            [this, goOn] {
                CurrentBoard()->OnEndRegenLevel();
                goOn();
            },
            false, 0, goOn);
    } else if (mState == State::Paused) {
        mState = State::Started;
    }
}

}  // namespace game
