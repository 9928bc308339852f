#include "game/app/GameAnswers.h"

#include <utility>

#include "engine/platform/Window.h"
#include "game/app/GameSceneManager.h"
#include "game/flow/SceneHost.h"
#include "game/flow/TutorialHost.h"
#include "game/flow/UIEvent.h"
#include "game/media/EffectManager.h"
#include "game/net/GameConfiguration.h"
#include "game/player/Events.h"
#include "game/player/Profile.h"
#include "game/player/QuestManager.h"
#include "game/player/Stages.h"
#include "game/player/requests/ProfileRequests.h"
#include "game/services/LocalNotification.h"
#include "game/services/analytics/LogManager.h"
#include "game/stage/CrashPuzzleDataManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/stage/skills/SkillManager.h"
#include "game/ui/goods/UIPurchaseChecks.h"
#include "game/windows/UIManager.h"
#include "game/windows/common/UINetworkErrorPopup.h"
#include "game/windows/common/UIWindowDialogCommon.h"

namespace game {
namespace {

// Pauses the stage, whose pause window stays when the dialog closes, but lets a skill that is being shown
// finish first. Players who close the dialog without retrying aren't asked again.
engine::Routine TellThatNothingIsSaved(bool isDiskFull, engine::Callback retry) {
    constexpr int kDeviceIsFull = 100001103, kFolderRefuses = 100002200;
    co_await engine::Until([] { return SkillManager::Instance().CanSkillUse(); });
    if (!TutorialHost::Get().IsTutorialPlay()) PuzzleStageManager::Instance()->OnPauseButtonPressed();
    UIWindowDialogCommon::SystemMessageOpen(DialogButtonOptionType::EdgeAndButtonOne,
                                            isDiskFull ? kDeviceIsFull : kFolderRefuses,
                                            IfYes(std::move(retry)));
}

}  // namespace

bool GameAnswers::IsProductionEnv() {
    return GameConfiguration::IsProductionEnv();
}

std::string GameAnswers::GetNativeLanaguage() {
    return engine::Window::Exists() ? engine::Window::Get().Language() : TableHost::GetNativeLanaguage();
}

void GameAnswers::SetApplicationLanguage(std::string_view code) {
    LocalNotification::Get().SetApplicationLanguage(code);
}

void GameAnswers::OnLanguageChanged() {
    UIEvent::Invoke<EventLangueChange>();
}

void GameAnswers::RefreshFreeHeartBadge() {
    UIEvent::SetShopFreeHeartBadge(UIUtils::FreeItemCheck(ShopTabTalbeType::Heart));
}

void GameAnswers::RefreshFreeGoldBadge() {
    UIEvent::SetShopFreeGoldBadge(UIUtils::TopWidgetFreeGoldCheck());
}

void GameAnswers::RequestUserTimeZone(std::string_view id, WebManager::OnAnswer onAnswer) {
    game::RequestUserTimeZone(id, std::move(onAnswer));
}

void GameAnswers::SetActiveUICamera(bool active) {
    UIManager::SetActiveUICamera(active);
}

void GameAnswers::AddThreeMatchCount(int count) {
    LogManager::GetLogValue().AddThreeMatchCount(count);
}

void GameAnswers::AddBlockData(int blockID) {
    QuestManager::Instance().AddBlockData(blockID);
}

void GameAnswers::AddWaffleCount() {
    QuestManager::Instance().AddWaffleCount(1);
}

void GameAnswers::AddFloristCount() {
    QuestManager::Instance().AddFloristCount(1);
}

int GameAnswers::GetConsDefeats() {
    return CachingManager::GetConsDefeats();
}

bool GameAnswers::IsInitialTutorialComplete() {
    return CachingManager::IsInitialTutorialComplete();
}

int GameAnswers::GetFloristCollectId() {
    return CachingManager::GetEventFirstParam(LimitedEvent::FLORIST);
}

int GameAnswers::GetWaffleCollectId() {
    return CachingManager::GetEventFirstParam(LimitedEvent::WAFFLE);
}

const LevelCache* GameAnswers::GetSavedLevel() {
    return CrashPuzzleDataManager::Instance().GetSavedLevel();
}

void GameAnswers::OnWriteFailed(bool isDiskFull, engine::Callback retry) {
    EffectManager::Instance()->StartRoutine(TellThatNothingIsSaved(isDiskFull, std::move(retry)));
}

// Tells the player that the server doesn't answer, unless a dialog has just said why.
void GameAnswers::OnNoAnswer() {
    if (!UIManager::Instance().FindUIWindow<UIWindowDialogCommon>(true)) UINetworkErrorPopup::OpenModal();
}

// An interrupted stage belonged to the old state, and an open lobby still shows that state.
void GameAnswers::OnStateReplaced() {
    CrashPuzzleDataManager::Instance().Forget();
    if (SceneHost::Get().GetCurSceneType() == GameSceneType::LobbyScene) {
        GameSceneManager::Instance()->ReloadLobby();
    }
}

}  // namespace game
