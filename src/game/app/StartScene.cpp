#include "game/app/StartScene.h"

#include <utility>

#include "game/app/GameSceneManager.h"
#include "game/foundation/LocalPrefs.h"
#include "game/media/SoundManager.h"
#include "game/net/GameAccountManager.h"
#include "game/player/CacheFiles.h"
#include "game/player/CachingManager.h"
#include "game/services/TimeManager.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/LocailManager.h"

namespace game {

// Whoever has no save yet is new here: for him each step on the way into the game is told once.
void StartScene::OnCreated() {
    if (!CacheFiles::IsExistCache(GamePlayFile::GAME_CACHE_FILE_NAME)) {
        LocalPrefs::SetBoolFromKey("PREFS_NEW_USER", true);
    }
    LogManager::SendOnce("A00_Start");
    LogManager::SendOnce("A11_CheckOffline");
    LogManager::SendOnce("A12_PushInit");
    LogManager::SendOnce("A13_AdjustInit");
}

engine::Routine StartScene::EnterScene(Data stageData) {
    mIsRequestChangeScene = false;
    co_await GameScene::EnterScene(std::move(stageData));
}

engine::Routine StartScene::LoadSceneComplete() {
    co_await GameScene::LoadSceneComplete();
    co_await GameTableManager::LoadResourcesTables();
    LogManager::SendOnce("A14_csvLoad");
    LocailManager::Instance().LoadResourceFont();
    LogManager::SendOnce("A15_FontLoad");
    CachingManager::Initialize();
    LogManager::SendOnce(" A16_LocalSaveInit");
    GameAccountManager::Instance();  // signed out
    LogManager::SendOnce("A17_AccountManagerInit");
    TimeManager::Instance()->StartTime();
    ChangeLoginScene();
}

void StartScene::ChangeLoginScene() {
    if (std::exchange(mIsRequestChangeScene, true)) return;
    game::StageData login;
    login.sceneBgm = "login_bgm";
    login.sceneName = "LoginScene";
    GameSceneManager::Instance()->ChangeScene(GameSceneType::LoginScene,
                                              std::make_shared<game::StageData>(std::move(login)), false);
    LogManager::SendOnce("A38_LoginScene");
}

}  // namespace game
