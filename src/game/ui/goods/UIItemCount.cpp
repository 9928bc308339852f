#include "game/ui/goods/UIItemCount.h"

#include "engine/core/DescribeClasses.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIItemCount> kClass;

}  // namespace

void UIItemCount::SetInfo(int itemId, std::int64_t count) {
    UIUtils::ShowItem(mStandardItem, mItemParent.Get(), itemId);
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    mItemCount->text = (item && item->IsInMinutes() ? "" : mPrefix) + UIUtils::GetItemQuantity(itemId, count);
}

std::string UIItemCount::NameAndCount(int itemId, std::int64_t count) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    if (!item) return {};
    const bool isForATime = item->limitTime > 0 && !item->IsInMinutes();
    if (isForATime) {  // such as a pass: says how long it lasts, not how many there are
        return GameTableManager::GetText(item->name) + ": " +
               UIUtils::GetRemainTime(item->limitTime * count, true);
    }
    if (!item->IsInMinutes()) return UIUtils::GetQuantityForX(item->name, static_cast<int>(count));
    return UIUtils::GetItemNameQuantity(itemId, count);
}

}  // namespace game
