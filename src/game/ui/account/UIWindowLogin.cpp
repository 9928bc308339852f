#include "game/ui/account/UIWindowLogin.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/SceneMessages.h"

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
    ChangeSceneMsg message;
    message.sceneType = GameSceneType::PatchScene;
    MessageExtention::Send(message);
}

}  // namespace game
