#include "game/app/GameAnswers.h"

#include <utility>

#include "game/flow/TutorialHost.h"
#include "game/flow/UIEvent.h"
#include "game/net/GameConfiguration.h"
#include "game/player/Events.h"
#include "game/player/Profile.h"
#include "game/player/QuestManager.h"
#include "game/player/Stages.h"
#include "game/services/analytics/LogManager.h"
#include "game/stage/CrashPuzzleDataManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIWindowDialogCommon.h"

namespace game {

bool GameAnswers::IsProductionEnv() {
    return GameConfiguration::IsProductionEnv();
}

void GameAnswers::OnLanguageChanged() {
    UIEvent::Invoke<EventLangueChange>();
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

// A stage waits meanwhile. Who closes the dialog without freeing space plays on and isn't asked again.
void GameAnswers::OnWriteFailed(engine::Callback retry) {
    constexpr int kDeviceIsFull = 100001103;
    if (!TutorialHost::Get().IsTutorialPlay()) PuzzleStageManager::Instance()->OnPauseButtonPressed();
    UIWindowDialogCommon::SystemMessageOpen(DialogButtonOptionType::EdgeAndButtonOne, kDeviceIsFull,
                                            [retry = std::move(retry)](DialogButtonClickType clicked) {
                                                if (clicked == DialogButtonClickType::Confirm) retry();
                                            });
}

}  // namespace game
