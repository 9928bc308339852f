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
    mItemCount->text = mPrefix + TextOf(itemId, count);
}

std::string UIItemCount::TextOf(int itemId, std::int64_t count) {
    constexpr int kMinute = 60, kMinutes = 1001039;
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemId);
    const std::string number = UIUtils::GetCountComma(count);
    if (!item || item->limitTime != kMinute) return number;
    return GameTableManager::GetText(kMinutes, number);
}

}  // namespace game
