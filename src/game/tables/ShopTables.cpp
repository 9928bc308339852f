#include "game/tables/ShopTables.h"

#include <algorithm>

#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/Singleton.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TableFiles.h"
#include "game/tables/TableHost.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<int, RowList<ShopTable>> productsByTab;
    engine::OrderedMap<int, ShopTabTalbeType> tabsOfSkillItems;
    RowList<ShopTable> storeProducts;
    engine::OrderedMap<int, ShopConfigData> config;
    std::int64_t badgeRefreshTime = 0;
};

const TableFiles kFiles{
    TableOf<ShopTable>("shop.csv", {{"itemId", "item.csv"},
                                    {"itemIndex", "item.csv"},
                                    {"itemCount", "at least 1"},
                                    {"price", "at least 0"}}),
};

bool IsSkillTab(int tab) {
    return tab >= static_cast<int>(ShopTabTalbeType::StartSkill1) &&
           tab <= static_cast<int>(ShopTabTalbeType::IngameSkill3);
}

bool IsStoreProduct(const ShopTable& row) {
    return row.moneyType == Goods::kCash && row.productId_i != "0" && row.productId_g != "0";
}

}  // namespace

void LoadShopTable() {
    kFiles.Load();
    ShopTableWrapping();
}

void ShopTableWrapping() {
    Derived& derived = Derived::Instance();
    derived.productsByTab.Clear();
    derived.tabsOfSkillItems.Clear();
    derived.storeProducts.clear();
    for (const auto& [index, original] : RowsOf<ShopTable>()) {
        Row<ShopTable> row = original;
        if (const ShopConfigData* config = derived.config.Find(index)) {
            ShopTable copy = *row;
            copy.onSale = config->onSale;
            copy.sort = config->sort;
            row = MakeRow(std::move(copy));
        }
        if (row->onSale < 1) continue;
        if (IsStoreProduct(*row)) derived.storeProducts.push_back(row);
        if (IsSkillTab(row->tab))
            derived.tabsOfSkillItems.Add(row->itemId, static_cast<ShopTabTalbeType>(row->tab));
        derived.productsByTab[row->tab].push_back(std::move(row));
    }
    ShopTableSortingAll();
}

void ShopTableSortingAll() {
    for (auto& [tab, products] : Derived::Instance().productsByTab) {
        std::ranges::sort(products, [](const Row<ShopTable>& x, const Row<ShopTable>& y) {
            return ShopWrppingTableSorting(*x, *y) < 0;
        });
    }
}

int ShopWrppingTableSorting(const ShopTable& x, const ShopTable& y) {
    const bool isXSoldOut = BuyAllShopItem(x);
    if (isXSoldOut != BuyAllShopItem(y)) return isXSoldOut ? 1 : -1;
    if (x.sort != y.sort) return x.sort > y.sort ? -1 : 1;
    return x.index == y.index ? 0 : x.index < y.index ? -1 : 1;
}

bool BuyAllShopItem(const ShopTable& table) {
    const std::optional<int> count = TableHost::Get().GetPurchaseCount(table.index);
    return count && *count >= table.limitCount;
}

int GetShopTableCount(ShopTabTalbeType shopTabTable) {
    return static_cast<int>(GetTabShopTableList(shopTabTable).size());
}

Row<ShopTable> GetTabShopTable(ShopTabTalbeType tab, int index) {
    const RowList<ShopTable>& products = GetTabShopTableList(tab);
    return IsInOfRange(products, index) ? products[static_cast<std::size_t>(index)] : nullptr;
}

const RowList<ShopTable>& GetTabShopTableList(ShopTabTalbeType tab) {
    static const RowList<ShopTable> kNone;
    const RowList<ShopTable>* products = Derived::Instance().productsByTab.Find(static_cast<int>(tab));
    return products ? *products : kNone;
}

void ShopAllBadgeRefrsh() {
    SetRefresShopBadgeRefreshTime(0);
    SetShopBadgeCheck(ShopTabTalbeType::Heart);
    SetShopBadgeCheck(ShopTabTalbeType::Gold);
}

void SetShopBadgCheck(int index) {
    if (const Row<ShopTable> row = GetNullableData<ShopTable>(index)) {
        SetShopBadgeCheck(static_cast<ShopTabTalbeType>(row->tab));
    }
}

void SetShopBadgeCheck(ShopTabTalbeType tab) {
    if (tab == ShopTabTalbeType::Heart) TableHost::Get().RefreshFreeHeartBadge();
    if (tab == ShopTabTalbeType::Gold) TableHost::Get().RefreshFreeGoldBadge();
}

const RowList<ShopTable>& InAppPurchaseList() {
    return Derived::Instance().storeProducts;
}

void SetShopConfigData(const ShopConfigData& config) {
    Derived::Instance().config.Add(config.id, config);
}

std::int64_t RefresShopBadgeRefreshTime() {
    return Derived::Instance().badgeRefreshTime;
}

void SetRefresShopBadgeRefreshTime(std::int64_t time) {
    Derived::Instance().badgeRefreshTime = time;
}

ShopTabTalbeType GetSkillItemTab(int id) {
    return Derived::Instance().tabsOfSkillItems.Get(id);
}

}  // namespace game::GameTableManager
