#include "game/ui/shop/UIPackageItemExplainPopup.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UIRewardPopUps.h"

namespace game {
namespace {

const engine::DescribedClasses<UIPackageItemExplainPopup> kClass;

}  // namespace

void UIPackageItemExplainPopup::OnCreated() {
    mRewardScroll->OnUpdateItem = [this](int index, engine::SceneObject& row) {
        OnScrollUpdateItem(index, row);
    };
    mRewardScroll->Init(0, 0, 0, false);
    UIBasePopup::OnCreated();
}

void UIPackageItemExplainPopup::SetPackageIndex(int index) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(index);
    if (!item) return;
    mTitle->text = GameTableManager::GetText(item->name);
    mPackageTable = GameTableManager::GetNullableData<PackageTable>(index);
    const std::size_t contents =
        mPackageTable ? std::min(mPackageTable->content.size(), mPackageTable->count.size()) : 0;
    mRewardScroll->SetItemCount(static_cast<int>(contents), false);
    mRewardScroll->Reset();
}

void UIPackageItemExplainPopup::OnScrollUpdateItem(int index, engine::SceneObject& row) {
    const auto place = static_cast<std::size_t>(index);
    auto* reward = row.GetComponent<UIScrollItemReward>();
    if (reward) {
        reward->SetInfo(mPackageTable->content[place], static_cast<int>(mPackageTable->count[place]));
    }
}

}  // namespace game
