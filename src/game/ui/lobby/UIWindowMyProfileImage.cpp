#include "game/ui/lobby/UIWindowMyProfileImage.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/flow/SceneHost.h"
#include "game/player/CachingManager.h"
#include "game/player/Items.h"
#include "game/player/Profile.h"
#include "game/player/requests/Sync.h"
#include "game/ui/goods/UIAvatar.h"
#include "game/ui/lobby/UIWindowMyProfile.h"
#include "game/ui/lobby/UIWindowTopWidget.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowMyProfileImage> kClass;

}  // namespace

void UIWindowMyProfileImage::SetInfo(Info data) {
    RefreshList();
    UIBasePopup::SetInfo(std::move(data));
}

void UIWindowMyProfileImage::RefreshList() {
    mTicketBadge->SetActive(CanDrawAvatar());
    std::vector<Row<AvatarTable>> avatars;
    for (const auto& [index, avatar] : GameTableManager::RowsOf<AvatarTable>()) avatars.push_back(avatar);
    std::ranges::sort(avatars, {}, [](const Row<AvatarTable>& avatar) {
        return std::pair(!CachingManager::IsHaveItem(avatar->index), avatar->index);
    });
    mListView->Show(std::move(avatars), [](UIScrollItemCharacter& row, const Row<AvatarTable>& avatar) {
        row.SetUI(avatar, SceneHost::Get().IsContainNewAvatarList(avatar->index));
    });
}

void UIWindowMyProfileImage::OnClickCharacter(UIScrollItemCharacter* item) {
    const int avatar = item->Character()->index;
    if (!CachingManager::IsHaveItem(avatar) || avatar == CachingManager::GetStandByAvatar()) return;
    CachingManager::SetStandByAvatar(avatar);
    CachingManager::DirtyCaching();
    RefreshList();
    const UIManager& windows = UIManager::Instance();
    if (auto* profile = windows.FindUIWindow<UIWindowMyProfile>(true)) profile->UpdateProfile();
    if (auto* goods = windows.FindUIWindow<UIWindowTopWidget>(false)) goods->UpdateProfileImage();
}

void UIWindowMyProfileImage::OnClickGacha() {
    const engine::SceneObject* gacha = WindowHost::Get().OpenModalWindow("UIWindowGacha");
    if (gacha) gacha->GetComponent<UIBaseWindow>()->SetCloseCallBack(WhileOpen([this] { RefreshList(); }));
}

void UIWindowMyProfileImage::OnClose() {
    SceneHost::Get().ClearNewAvatarList();
    CachingManager::RequestUploadChangedCache({});  // friends see the new one now, not after the next stage
    Close();
}

}  // namespace game
