#include "game/ui/shop/UIPackageItemExplainPopup.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UIRewardPopUps.h"

namespace game {
namespace {

const engine::DescribedClasses<UIPackageItemExplainPopup> kClass;

}  // namespace

void UIPackageItemExplainPopup::SetPackageIndex(int index) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(index);
    if (!item) return;
    mTitle->text = GameTableManager::GetText(item->name);
    std::vector<RewardItem> contents;
    if (const Row<PackageTable> package = GameTableManager::GetNullableData<PackageTable>(index)) {
        for (std::size_t i = 0; i < std::min(package->content.size(), package->count.size()); ++i) {
            contents.push_back(
                {.itemId = package->content[i], .quantity = static_cast<std::int32_t>(package->count[i])});
        }
    }
    ShowWholeList(*mRewardScroll, *mCounter, contents.size());
    mRewardScroll->Show(std::move(contents),
                        [](UIScrollItemReward& row, const RewardItem& reward) { row.SetInfo(reward); });
}

}  // namespace game
