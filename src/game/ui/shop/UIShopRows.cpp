#include "game/ui/shop/UIShopRows.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/shop/UIPackageItemExplainPopup.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemGoods, UIScrollItemShopPackage, UIShopTopExplain,
                               UIScrollItemShopGroup>
    kClasses;

constexpr int kFilmForGold = 1000056;
constexpr int kSeveralTimes = 1, kPackageHoldsMore = 2;  // promotionType
constexpr int kGoodsInALine = 2;

std::string MorePercent(int percent) {
    return "+" + UIUtils::GetCountPersent(percent);
}

}  // namespace

// --- Goods

void UIScrollItemGoods::SetInfo(const ShopTable& row, CallBack clickCallBack,
                                engine::Callback refrshCallBack) {
    UIScrollItemShopBase::SetInfo(row, std::move(clickCallBack), std::move(refrshCallBack));
    UIExtension::SetText(mTitle.Get(), GetTitle());
    mCountBefore->text = UIUtils::GetItemQuantity(row.itemIndex, row.itemCount);
    Show(mPlus, row.bonus > 0);
    UIExtension::SetText(mCountAfter.Get(), "+" + UIUtils::GetCountComma(row.bonus));
    ShowPromotion();
    ShowPicture();
}

void UIScrollItemGoods::ShowPromotion() {
    const bool isSpecial = mTable.promotionType == kSeveralTimes;
    Show(mSpecialObjectGroup, isSpecial);
    Show(mPromotionObject, !isSpecial && mTable.promotionValue > 0);
    UIExtension::SetText(mSpecial.Get(), "x" + std::to_string(mTable.promotionValue));
    UIExtension::SetText(mCountPer.Get(), MorePercent(mTable.promotionValue));
}

void UIScrollItemGoods::ShowPicture() {
    const int pile = mTable.imgSize - 2;
    ShowOnly(mPiles, pile);
    Show(mItemParent, !IsInOfRange(mPiles, pile));
    UIUtils::ShowItem(mStandardItem, mItemParent.Get(), mTable.itemIndex);
}

// --- Packages

void UIScrollItemShopPackage::SetInfo(const ShopTable& row, CallBack clickCallBack,
                                      engine::Callback refrshCallBack) {
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(row.itemIndex);
    const Row<PackageTable> package =
        item ? GameTableManager::GetNullableData<PackageTable>(item->package) : nullptr;
    Show(engine::Ref<UIScrollItemShopPackage>(this), package != nullptr);
    if (!package) return;

    UIScrollItemShopBase::SetInfo(row, std::move(clickCallBack), std::move(refrshCallBack));
    UIExtension::SetText(mTitle.Get(), GetTitle());
    mItemIcon->SetSprite(package->shopImg);
    mItemExplainIcon->SetSprite(item->iconlist);
    Show(mPromotionObject, row.promotionType == kPackageHoldsMore && row.promotionValue > 0);
    UIExtension::SetText(mCountPer.Get(), MorePercent(row.promotionValue));
    const std::size_t contents = std::min(package->content.size(), package->count.size());
    for (std::size_t i = 0; i < mContents.size(); ++i) {
        Show(mContents[i], i < contents);
        if (i < contents) mContents[i]->SetInfo(package->content[i], package->count[i]);
    }
}

void UIScrollItemShopPackage::OnDeatilClick() {
    auto* popup = UIManager::Instance().OpenModalWindow<UIPackageItemExplainPopup>();
    if (popup) popup->SetPackageIndex(mTable.itemId);
}

// --- For an advertisement

void UIShopTopExplain::SetInfo(const ShopTable& row, CallBack clickCallBack,
                               engine::Callback refrshCallBack) {
    UIScrollItemShopBase::SetInfo(row, std::move(clickCallBack), std::move(refrshCallBack));
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(row.itemId);
    mBuyItemImage->SetSprite(item ? std::string_view(item->icon) : std::string_view());
    mDecription->text = GameTableManager::GetText(
        kFilmForGold, std::max(0, row.limitCount - CachingManager::GetLimitUseCount(row.index)));
    mBuyItemCount->text = "+" + UIUtils::GetCountComma(row.itemCount + row.bonus);
}

// --- A line

int UIScrollItemShopGroup::GetLineCount() {
    const int goods = GameTableManager::GetShopTableCount(ShopTabTalbeType::Gold);
    return GameTableManager::GetShopTableCount(ShopTabTalbeType::Package) +
           (goods + kGoodsInALine - 1) / kGoodsInALine;
}

void UIScrollItemShopGroup::SetItemInfo(int index, UIScrollItemShopBase::CallBack clickCallBack,
                                        engine::Callback refrshCallBack) {
    mClickCallBack = std::move(clickCallBack);
    mRefrshCallBack = std::move(refrshCallBack);
    const int packages = GameTableManager::GetShopTableCount(ShopTabTalbeType::Package);
    const bool isPackage = index < packages;
    Show(mPackageItemGroup, isPackage);
    Show(mGoldItemGroup, !isPackage);
    if (isPackage) {
        return Fill(mPackageItem, GameTableManager::GetTabShopTable(ShopTabTalbeType::Package, index));
    }
    for (int i = (index - packages) * kGoodsInALine; const auto& place : mGoldShopItemList) {
        Fill(place, GameTableManager::GetTabShopTable(ShopTabTalbeType::Gold, i++));
    }
}

// A place without a product must be hidden, or it would still offer the one that it showed before.
void UIScrollItemShopGroup::Fill(const engine::Ref<UIScrollItemShopBase>& place, const Row<ShopTable>& row) {
    Show(place, row != nullptr);
    if (!place || !row) return;
    place->SetInfo(
        *row, [this](const ShopTable& product) { mClickCallBack(product); }, [this] { mRefrshCallBack(); });
}

}  // namespace game
