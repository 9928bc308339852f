#include "game/app/LoginScene.h"

#include "engine/render/Texture.h"
#include "game/flow/WindowHost.h"
#include "game/media/SoundManager.h"
#include "game/online/ContentPatcher.h"
#include "game/services/analytics/LogManager.h"
#include "game/windows/UIFade.h"
#include "game/windows/UIManager.h"
#include "game/windows/common/UIWindowLoading.h"

namespace game {

void LoginScene::ShowLogin() {
    UIWindowLoading::End();
    SoundManager::Instance()->PlaySound(SoundManager::mLoginBgm);
    WindowHost::Get().OpenModalWindow("UIWindowLogin");
    engine::Texture::WaitUntilAllDecoded();
}

void LoginScene::ShowFirstAgree() {
    WindowHost::Get().OpenModalWindow("UITermsOfServicePopup");
}

engine::Routine LoginScene::LoadSceneBegin() {
    co_await GameScene::LoadSceneBegin();
    co_await LoadSceneOfData();
    co_await engine::NextFrame();
}

engine::Routine LoginScene::LoadSceneComplete() {
    if (UIFade::IsFadeStateEnd(Fade::Out)) UIFade::FadeIn(0.1f, 0);
    UIWindowLoading::Show();
    LogManager::SendOnce("A39_LoadingScene0");
    co_await GameScene::LoadSceneComplete();
    ShowLogin();
    ContentPatcher::Instance()->CheckAhead();
}

engine::Routine LoginScene::ExitScene() {
    UIManager::Instance().RemoveUISubTopLayer();
    co_await GameScene::ExitScene();
}

bool LoginScene::OnMessage(const IMessage& message) {
    return dynamic_cast<const FirebaseSigninCallback*>(&message);
}

}  // namespace game
