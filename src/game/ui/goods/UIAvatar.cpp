#include "game/ui/goods/UIAvatar.h"

#include <array>

#include "engine/core/DescribeClasses.h"
#include "game/player/Goods.h"
#include "game/player/Items.h"
#include "game/player/Profile.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAvatar> kClass;

constexpr std::array kPlates{"avatar-plate-mint", "avatar-plate-sky", "avatar-plate-peach",
                             "avatar-plate-lilac"};

}  // namespace

void UIAvatar::Show(int avatar) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(avatar);
    mPlate->SetSprite(kPlates[static_cast<unsigned>(avatar) % kPlates.size()]);
    mFace->SetSprite(item ? item->icon : "icon-friends");
}

void ShowOwnFace(engine::SpriteWidget& picture) {
    const Row<ItemTable> avatar = GameTableManager::GetItemTable(CachingManager::GetStandByAvatar());
    if (avatar) picture.SetSprite(avatar->icon);
}

RowList<AvatarTable> GetDrawableAvatars() {
    RowList<AvatarTable> avatars;
    for (const auto& [index, avatar] : GameTableManager::RowsOf<AvatarTable>()) {
        if (!CachingManager::IsHaveItem(index)) avatars.push_back(avatar);
    }
    return avatars;
}

bool CanDrawAvatar() {
    return CachingManager::GetItemCount(kAvatarTicket) > 0 && !GetDrawableAvatars().empty();
}

}  // namespace game
