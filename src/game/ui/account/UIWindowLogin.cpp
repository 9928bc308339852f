#include "game/ui/account/UIWindowLogin.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/SceneMessages.h"
#include "game/net/AccountHost.h"
#include "game/services/AttributionManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowLogin> kClass;

}  // namespace

void UIWindowLogin::SetInfo(Info data) {
    mIsLeaving = false;
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowLogin::OnPlay() {
    if (std::exchange(mIsLeaving, true)) return;
    AccountHost::Get().OnAccountLogin([self = engine::Ref<UIWindowLogin>(this)](AuthErrorCode code) {
        if (self) self->GoOn(code);
    });
}

// Without the server, too; but not past a dialog that says why he can't play.
void UIWindowLogin::GoOn(AuthErrorCode code) {
    mIsLeaving = code != AuthErrorCode::VERSION_WRONG && code != AuthErrorCode::SYSTEM_MAINTENANCE;
    if (!mIsLeaving) return;
    AttributionManager::Get().SetOfflineMode(!GameAccountManager::Instance().IsLoggedIn());
    ChangeSceneMsg message;
    message.sceneType = GameSceneType::PatchScene;
    MessageExtention::Send(message);
}

}  // namespace game
