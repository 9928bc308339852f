#include "game/stage/PuzzleStageManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/SceneObject.h"
#include "game/board/IPuzzleScreen.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/board/play/PuzzleYieldInstruction.h"
#include "game/board/play/StageAward.h"
#include "game/content/ResourcesManager.h"
#include "game/flow/IStageReady.h"
#include "game/flow/SceneHost.h"
#include "game/flow/StageMessages.h"
#include "game/flow/TutorialHost.h"
#include "game/media/SoundManager.h"
#include "game/player/Goods.h"
#include "game/player/Stages.h"
#include "game/services/analytics/LogManager.h"
#include "game/stage/CrashPuzzleDataManager.h"
#include "game/stage/PuzzleCoreExtensions.h"
#include "game/stage/StageWindows.h"
#include "game/stage/skills/SkillManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/windows/UIFade.h"
#include "game/windows/UIManager.h"

namespace game {

bool PuzzleStageManager::IsGoalsComplete() const {
    return mBoard && mBoard->CurrentLevel() && mScore.CheckCollectGoalsComplete(*mBoard->CurrentLevel());
}

void PuzzleStageManager::CheckEndGame() {
    if (mIsOver || mStageState == StageState::Finished || mStageState == StageState::PhaseTransStarted)
        return;
    mCheckGameRoutine.Stop();
    if (mBoard) mCheckGameRoutine = StartRoutine(CheckEndRoutine());
}

// Whether moves were left counts at the beginning, whether the goals are reached at the end.
engine::Routine PuzzleStageManager::CheckEndRoutine() {
    const bool isOutOfMoves = mLimit <= 0;
    const bool stops = isOutOfMoves || IsGoalsComplete();
    if (stops) mStageState = StageState::Paused;
    co_await PuzzleYieldInstruction::WaitWhileRegenSync(mBoard);
    co_await WaitUntilSettled();
    if (mStageState == StageState::Finished || mStageState == StageState::PhaseTransStarted) co_return;

    const bool isWon = IsGoalsComplete();
    // A win, too: whoever is interrupted before it is paid, or before the next phase, has it still.
    if (isWon || !isOutOfMoves) CrashPuzzleDataManager::Instance().SaveCrashPuzzleStageData();
    if (isWon && mScroller->IsLastPhase()) {
        StopPlay(true);
        if (IsTimed() || !AwardSpecialBlocks || isOutOfMoves) {
            mEndRoutine = StartRoutine(WinRoutine());
        } else {
            mOpenAwardRoutine = StartRoutine(AwardRoutine());
        }
    } else if (isOutOfMoves) {
        EndGame(false);
        mEndRoutine = StartRoutine(NoMovesRoutine());
    } else if (isWon) {
        mEndRoutine = StartRoutine(NextPhaseRoutine());
    } else if (stops) {
        GoOn();
    }
}

void PuzzleStageManager::EndGame(bool isEndStage) {
    CrashPuzzleDataManager::Instance().ClearCrashInGameStageData();
    StopPlay(isEndStage);
}

void PuzzleStageManager::StopPlay(bool isEndStage) {
    mIsOver = isEndStage;
    mStageState = StageState::Finished;
    mHandlesInput = false;
    CloseOpenAward();
    StopCountdown();
    CloseRegenNotice();
    SoundManager::Instance()->StopBgmSound();
    if (mBoard) mBoard->OnEndGame(isEndStage);
    TutorialHost::Get().TutorialStepStop();
}

// --- The next phase

engine::Routine PuzzleStageManager::NextPhaseRoutine() {
    mContinueRegenCount = 0;
    mStageState = StageState::PhaseTransStarted;
    co_await WaitUntilSettled();
    if (mBoard) mBoard->OnEndPhase();
    co_await engine::Seconds(1.5f);
    if (mScroller) mScroller->NextPhase([this] { OnNextPhase(); });
}

void PuzzleStageManager::OnNextPhase() {
    mStageState = StageState::PhaseTransFinished;
    mBoard = mScroller ? mScroller->GetCurPhaseBoard() : nullptr;
    if (!mBoard) return;
    mBoard->OnStartPhase(mScroller->CurrentPhaseNum);
    if (IPuzzleScreen* screen = CurrentScreen()) screen->SetPhase(mScroller->CurrentPhaseNum);
    mStageState = StageState::Started;
    CrashPuzzleDataManager::Instance().SaveCrashPuzzleStageData();
}

// --- A win

engine::Routine PuzzleStageManager::WinRoutine() {
    co_await WaitUntilSettled();
    co_await engine::Seconds(0.5f);
    OpenResultPopup(false, 1);
}

engine::Routine PuzzleStageManager::AwardRoutine() {
    mStageState = StageState::Paused;
    co_await engine::Seconds(1);
    SoundManager::Instance()->StopBgmSound();
    OpenStageWindow("UIStageAwardPopup", {}, [this] {
        if (mBoard) mBoard->Award().AwardSpecialBlocks();
    });
}

void PuzzleStageManager::OnAwardSkipButtonPressed() {
    IPuzzleScreen* screen = CurrentScreen();
    if (!screen || !IsAwarding()) return;
    screen->ShowAwardSpecialSkipBtn(false);
    screen->ShowStageFinishFrame(true, [this] {
        if (mBoard) mBoard->AddPBCondition(PBCondiType::AwardSkiped);
    });
}

int PuzzleStageManager::UpdateBonusScore(int turnCount) {
    const int bonus =
        PuzzleCoreExtensions::CalcStageClearBonusScore(GameTableManager::SystemConf().Get(), turnCount);
    UpdateScore(bonus);
    return bonus;
}

// --- A loss

void PuzzleStageManager::LoseGame(float delay) {
    if (mIsOver || mStageState == StageState::Finished) return;
    mCheckGameRoutine.Stop();
    EndGame(true);
    mEndRoutine = StartRoutine(LoseRoutine(delay));
}

engine::Routine PuzzleStageManager::LoseRoutine(float delay) {
    co_await WaitUntilSettled();
    co_await engine::Seconds(delay + 0.5f);
    const Row<ContentsConfiguration> settings = GameTableManager::ContentsConf();
    ContinueCount = settings ? settings->continueLimit : 0;  // it can't go on
    OpenNoMovesOrTimePopup();
}

engine::Routine PuzzleStageManager::NoMovesRoutine() {
    co_await engine::Seconds(0.5f);
    LimitContinueCheck();
}

void PuzzleStageManager::OpenNoMovesOrTimePopup() {
    auto data = std::make_shared<UIMissionContinueData>();
    data->mContinueCount = ContinueCount;
    if (!OpenStageWindow("UIMissionContinuePopup", std::move(data), {})) OpenResultPopup(false, 0);
}

// --- The result

void PuzzleStageManager::OpenResultPopup(short result, engine::Callback) {
    OpenResultPopup(false, result);
}

void PuzzleStageManager::OpenResultPopup(bool isHome, std::int16_t result) {
    if (IPuzzleScreen* screen = CurrentScreen()) screen->ShowAwardSpecialSkipBtn(false);
    const int plays = CachingManager::GetCopyHeartData().exp;
    if (plays == 1) LogManager::SendOnce("A732_Exp1Win");
    if (plays == 2) LogManager::SendOnce("A832_Exp2Win");
    if (LastStageType == StageModeType::Normal) CachingManager::SetConsDefeat(result, LastSelectedStage);
    StageEndMsg message;
    message.mode = LastStageType;
    message.IsHome = isHome;
    message.stageId = LastSelectedStage;
    message.result = result;
    message.score = mScore.score;
    message.eventScore = PuzzleCoreExtensions::CalcEventScore(mScore.score, mScoreAdd);
    MessageExtention::Send(message);
}

void PuzzleStageManager::CallBackStageEnd(bool isHome, std::shared_ptr<const UIGameReultData> resultData,
                                          const engine::Callback& callback) {
    if (!resultData) return;
    if (resultData->mResult == 1) {
        WindowHost::Get().OpenModalWindow("UIWindowGameResult", std::move(resultData));
    } else if (isHome) {
        SceneHost::Get().GamePlayEnd();
    } else {
        OpenReStartPopup();
    }
    if (callback) callback();
}

void PuzzleStageManager::OpenReStartPopup() {
    IStageReady* ready = IStageReady::Open();
    if (!ready) return SceneHost::Get().GamePlayEnd();
    ready->SetStageEnterEvent(false, [this] {
        UIManager::Instance().InActiveWindowSubTopLayer();
        RestartGame();
    });
    ready->SetStageCancelEvent([] { SceneHost::Get().GamePlayEnd(); });
}

std::vector<int> PuzzleStageManager::GetStarScore() const {
    const Row<StageTableBase> stage = GameTableManager::GetStageTable(LastStageType, LastSelectedStage);
    return stage ? stage->starScore : std::vector<int>();
}

// --- Once more, or the next one

void PuzzleStageManager::StopGame() {
    StopAllRoutines();
    EndGame(true);
    SkillManager::Instance().InitializeSkillState();
}

void PuzzleStageManager::RestartGame() {
    if (!mScroller || !mStage) return;
    StopGame();
    ContinueCount = 0;
    mContinueRegenCount = 0;
    mBoosterState = nullptr;
    mLimit = mStage->limitValue;
    if (!mScroller->ResetBoards()) return LeaveUnbuilt();
    StartRoutine(RestartRoutine());
}

engine::Routine PuzzleStageManager::RestartRoutine() {
    co_await ResourcesManager::UnloadUnusedAssets(true);
    mScore.Reset();
    mBoard = mScroller->GetCurPhaseBoard();
    mScore.InitLevel();
    if (IPuzzleScreen* screen = CurrentScreen()) {
        screen->InitLevel(*mStage, *mMap, mScroller->GetPhaseTotalGoalList());
    }
    UpdateLimitText();
    UpdateScore(0);
    ShowMission();
    UIFade::FadeIn(0.3f, 0);
}

void PuzzleStageManager::OnNextStageStart() {
    OnStageEnd();
    int stage = LastSelectedStage;
    CachingManager::GetLastSelectStage(LastStageType, stage);
    LastSelectedStage = static_cast<std::int16_t>(stage);
    StartRoutine(NextStageRoutine());
}

engine::Routine PuzzleStageManager::NextStageRoutine() {
    co_await ResourcesManager::UnloadUnusedAssets(true);
    OnStageStart();
    UIFade::FadeIn(0.3f, 0);
}

}  // namespace game
