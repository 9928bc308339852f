#include "game/ui/lobby/UIScrollItemCharacter.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/player/Items.h"
#include "game/player/Profile.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemCharacter> kClass;

constexpr float kNotOwned = 0.6f;

}  // namespace

void UIScrollItemCharacter::SetUI(Row<AvatarTable> character, bool isNew) {
    mCharacter = std::move(character);
    const bool isOwned = CachingManager::IsHaveItem(mCharacter->index);
    const bool isSelected = CachingManager::GetStandByAvatar() == mCharacter->index;
    mNotHave->SetActive(!isOwned);
    mSelected->SetActive(isSelected);
    mNew->SetActive(isNew && !isSelected);
    mRootWidget->color.a = isOwned && !isSelected ? 0.5f : 1.0f;
    if (const Row<ItemTable> item = GameTableManager::GetItemTable(mCharacter->index)) {
        mSpriteCharacter->SetSprite(item->icon);
    }
    mSpriteCharacter->GrayScale(!isOwned);
    mSpriteCharacter->color.a = isOwned ? 1 : kNotOwned;
    mName->text = GameTableManager::GetText(mCharacter->name);
}

}  // namespace game
