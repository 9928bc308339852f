#include "game/ui/lobby/UIQuitPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/SceneHost.h"
#include "game/player/Profile.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIQuitPopup> kClass;

}  // namespace

void UIQuitPopup::SetInfo(Info data) {
    const Row<ItemTable> avatar = GameTableManager::GetItemTable(CachingManager::GetStandByAvatar());
    if (avatar) mAvatar->SetSprite(avatar->icon);
    UIBasePopup::SetInfo(std::move(data));
}

void UIQuitPopup::OnLeave() {
    SceneHost::Get().QuitGame();
}

}  // namespace game
