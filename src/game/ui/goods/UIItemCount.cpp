#include "game/ui/goods/UIItemCount.h"

#include "engine/core/DescribeClasses.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIItemCount> kClass;

bool IsInMinutes(const ItemTable& item) {
    constexpr int kMinute = 60;
    return item.limitTime == kMinute;
}

}  // namespace

void UIItemCount::SetInfo(int itemId, std::int64_t count) {
    UIUtils::ShowItem(mStandardItem, mItemParent.Get(), itemId);
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    mItemCount->text = (item && IsInMinutes(*item) ? "" : mPrefix) + TextOf(itemId, count);
}

std::string UIItemCount::TextOf(int itemId, std::int64_t count) {
    constexpr int kMinutes = 1001039;
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    const std::string number = UIUtils::GetCountComma(count);
    return item && IsInMinutes(*item) ? GameTableManager::GetText(kMinutes, number) : number;
}

std::string UIItemCount::NameAndCount(int itemId, std::int64_t count) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    if (!item) return {};
    if (!IsInMinutes(*item)) return UIUtils::GetQuantityForX(item->name, static_cast<int>(count));
    return GameTableManager::GetText(item->name) + " " + TextOf(itemId, count);
}

}  // namespace game
