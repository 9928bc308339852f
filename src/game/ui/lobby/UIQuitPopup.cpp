#include "game/ui/lobby/UIQuitPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/SceneHost.h"
#include "game/ui/goods/UIAvatar.h"

namespace game {
namespace {

const engine::DescribedClasses<UIQuitPopup> kClass;

}  // namespace

void UIQuitPopup::SetInfo(Info data) {
    ShowOwnFace(*mAvatar);
    UIBasePopup::SetInfo(std::move(data));
}

void UIQuitPopup::OnLeave() {
    SceneHost::Get().QuitGame();
}

}  // namespace game
