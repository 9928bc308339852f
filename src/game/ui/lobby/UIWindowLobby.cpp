#include "game/ui/lobby/UIWindowLobby.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/flow/IStageReady.h"
#include "game/flow/UIEvent.h"
#include "game/player/Stages.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowLobby> kClass;

constexpr int kAllChallengesWon = 1104000;

}  // namespace

void UIWindowLobby::OnCreated() {
    UIBaseWindow::OnCreated();
    UIEvent::AddEvent<EventLobbyRefresh, &UIWindowLobby::Refresh>(*this);
    UIEvent::AddEvent<EventStageReady, &UIWindowLobby::BestStageGoing>(*this);
}

void UIWindowLobby::SetChangeSceneEvent(engine::Callback stageSceneCallback,
                                        engine::Callback loginSceneCallback) {
    mChangeStageSceneCallback = std::move(stageSceneCallback);
    mChangeLoginSceneCallback = std::move(loginSceneCallback);
}

void UIWindowLobby::SetInfo(Info data) {
    Refresh();
    LogManager::SendOnce("A58_LobbyView");
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowLobby::Refresh() {
    CachingManager::GetBestStageInfo(mMode, mBestStageIndex);
    const int number =
        mMode == StageModeType::Normal ? CachingManager::ConvertStageNum(mBestStageIndex) : mBestStageIndex;
    UIExtension::SetText(mStageLabel.Get(), UIUtils::GetCountComma(number));
}

// It would stick out below a window that lies over the lobby. A lesson may point at it.
void UIWindowLobby::OnUpdate() {
    const UIBaseWindow* top = UIManager::Instance().GetTopUI();
    if (mStartButton) mStartButton->SetActive(!top || top == this || top->Object().Name() == "TutorialStep1");
}

void UIWindowLobby::OnBestStage(bool isDirectStart) {
    const bool isChallenge = mMode == StageModeType::Challenge;
    if (isChallenge && CachingManager::IsMaxChallengeStage()) {
        UIWindowToast::Open(GameTableManager::GetText(kAllChallengesWon));
        return;
    }
    // Its steps are shown from 1 on, but the schedule counts them from 0.
    CachingManager::SetLastSelectStage(mMode,
                                       isChallenge ? CachingManager::GetStageGrade() : mBestStageIndex);
    IStageReady* ready = IStageReady::Open();
    if (!ready) return;
    ready->SetStageEnterEvent(false, [this] {
        if (mChangeStageSceneCallback) mChangeStageSceneCallback();
    });
    ready->SetStageCancelEvent({});
    if (isDirectStart) ready->DirectStageStart();
}

bool UIWindowLobby::OnKeyEscapeExcute() {
    UIManager::CallApplicationQuitDialog();
    return true;
}

}  // namespace game
