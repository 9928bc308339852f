#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "game/foundation/ArrayExtensions.h"
#include "game/tables/TableHost.h"

namespace game {
namespace {

bool IsSkillTab(int tab) {
    return tab >= static_cast<int>(ShopTabTalbeType::StartSkill1) &&
           tab <= static_cast<int>(ShopTabTalbeType::IngameSkill3);
}

bool IsStoreProduct(const ShopTable& row) {
    return row.moneyType == static_cast<int>(GoodsType::Cash) && row.productId_i != "0" &&
           row.productId_g != "0";
}

}  // namespace

void GameTableManager::LoadShopTable() {
    AddTable<ShopTable>("shop.csv");
    ShopTableWrapping();
}

void GameTableManager::ShopTableWrapping() {
    ShopOfTapTable.Clear();
    mDicSkillItemShopTab.Clear();
    mInAppPurchaseList.clear();
    for (const auto& [index, original] : RowsOf<ShopTable>()) {
        Row<ShopTable> row = original;
        if (const ShopConfigData* config = mShopConfigData.Find(index)) {
            ShopTable copy = *row;
            copy.onSale = config->onSale;
            copy.sort = config->sort;
            row = MakeRow(std::move(copy));
        }
        if (row->onSale < 1) continue;
        if (IsStoreProduct(*row)) mInAppPurchaseList.push_back(row);
        if (IsSkillTab(row->tab))
            mDicSkillItemShopTab.Add(row->itemId, static_cast<ShopTabTalbeType>(row->tab));
        ShopOfTapTable[row->tab].push_back(std::move(row));
    }
    ShopTableSortingAll();
}

void GameTableManager::ShopTableSortingAll() {
    for (auto& [tab, products] : ShopOfTapTable) {
        std::ranges::sort(products, [](const Row<ShopTable>& x, const Row<ShopTable>& y) {
            return ShopWrppingTableSorting(*x, *y) < 0;
        });
    }
}

int GameTableManager::ShopWrppingTableSorting(const ShopTable& x, const ShopTable& y) {
    const bool isXSoldOut = BuyAllShopItem(x);
    if (isXSoldOut != BuyAllShopItem(y)) return isXSoldOut ? 1 : -1;
    if (x.sort != y.sort) return x.sort > y.sort ? -1 : 1;
    return x.index == y.index ? 0 : x.index < y.index ? -1 : 1;
}

bool GameTableManager::BuyAllShopItem(const ShopTable& table) {
    const std::optional<int> count = TableHost::Get().GetPurchaseCount(table.index);
    return count && *count >= table.limitCount;
}

int GameTableManager::GetShopTableCount(ShopTabTalbeType shopTabTable) const {
    return static_cast<int>(GetTabShopTableList(shopTabTable).size());
}

Row<ShopTable> GameTableManager::GetTabShopTable(ShopTabTalbeType tab, int index) const {
    const RowList<ShopTable>& products = GetTabShopTableList(tab);
    return IsInOfRange(products, index) ? products[static_cast<std::size_t>(index)] : nullptr;
}

const RowList<ShopTable>& GameTableManager::GetTabShopTableList(ShopTabTalbeType tab) const {
    static const RowList<ShopTable> kNone;
    const RowList<ShopTable>* products = ShopOfTapTable.Find(static_cast<int>(tab));
    return products ? *products : kNone;
}

void GameTableManager::ShopAllBadgeRefrsh() {
    mRefresShopBadgeRefreshTime = 0;
    SetShopBadgeCheck(ShopTabTalbeType::Heart);
    SetShopBadgeCheck(ShopTabTalbeType::Gold);
}

void GameTableManager::SetShopBadgCheck(int index) {
    if (const Row<ShopTable> row = FindNullableData<ShopTable>(index)) {
        SetShopBadgeCheck(static_cast<ShopTabTalbeType>(row->tab));
    }
}

void GameTableManager::SetShopBadgeCheck(ShopTabTalbeType tab) {
    if (tab == ShopTabTalbeType::Heart) TableHost::Get().RefreshFreeHeartBadge();
    if (tab == ShopTabTalbeType::Gold) TableHost::Get().RefreshFreeGoldBadge();
}

}  // namespace game
