#include "game/tables/ItemTables.h"

#include <algorithm>
#include <limits>

#include "game/foundation/Singleton.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<ItemType, RowList<ItemTable>> itemsByType;
    engine::OrderedMap<int, RowList<GachaTable>> draws;  // by group
    engine::OrderedMap<int, int> weights;                // of each group
    engine::OrderedMap<int, ItemConfigData> itemConfig;
    engine::OrderedMap<int, GachaConfigData> drawConfig;
};

const TableFiles kFiles{
    TableOf<ItemTable>("item.csv", {{"name", "text_en.csv"},
                                    {"desc", "text_en.csv"},
                                    {"package", "package.csv"},
                                    {"baseId", "item.csv"},
                                    {"icon", "sprites/{0}"},
                                    {"iconlist", "sprites/{0}"}}),
    TableOf<PieceTable>("piece.csv", {{"imgBG", "sprites/{0}"}, {"imgTop", "sprites/{0}"}}),
    TableOf<GachaTable>("gacha.csv",
                        {{"itemId", "item.csv"}, {"itemId", "at least 1"}, {"count", "at least 1"}}),
    TableOf<PackageTable>(
        "package.csv",
        {{"content", "item.csv"}, {"count", "as many as content"}, {"shopImg", "sprites/{0}"}}),
};

}  // namespace

void LoadItemTable() {
    kFiles.Load();
    ItemTableWrapping();
    GachaTableWrapping();
    SkillItemTableWrapping();
}

void ItemTableWrapping() {
    auto& items = Derived::Instance().itemsByType;
    items.Clear();
    for (const auto& [index, row] : RowsOf<ItemTable>()) {
        items[static_cast<ItemType>(row->invenType)].push_back(GetItemTable(index));
    }
}

// Only what can be drawn is kept.
void GachaTableWrapping() {
    Derived& derived = Derived::Instance();
    derived.draws.Clear();
    derived.weights.Clear();
    for (const auto& [index, row] : RowsOf<GachaTable>()) {
        const GachaConfigData* config = row->type == 0 ? derived.drawConfig.Find(row->itemId) : nullptr;
        const int weight = config ? config->probability : row->probability;
        if (weight < 1) continue;
        Row<GachaTable> weighted = row;
        if (config) {
            GachaTable copy = *row;
            copy.probability = weight;
            weighted = MakeRow(copy);
        }
        derived.draws[row->type].push_back(std::move(weighted));
        int& total = derived.weights[row->type];
        total += std::min(weight, std::numeric_limits<int>::max() - total);
    }
}

void SetItemConfigData(const ItemConfigData& config) {
    Derived::Instance().itemConfig.Add(config.id, config);
}

void SetGachaConfigData(const GachaConfigData& config) {
    Derived::Instance().drawConfig.Add(config.id, config);
}

const RowList<ItemTable>* GetItemListOfType(ItemType type) {
    return Derived::Instance().itemsByType.Find(type);
}

int GetItemListCountOfType(ItemType type) {
    const RowList<ItemTable>* items = GetItemListOfType(type);
    return items ? static_cast<int>(items->size()) : 0;
}

Row<ItemTable> GetItemTable(int index) {
    const Row<ItemTable> row = GetNullableData<ItemTable>(index);
    const ItemConfigData* config = Derived::Instance().itemConfig.Find(index);
    if (!row || !config) return row;
    ItemTable copy = *row;
    copy.show = config->show;
    return MakeRow(std::move(copy));
}

const RowList<GachaTable>* GetGachaGroup(int group) {
    return Derived::Instance().draws.Find(group);
}

RowList<GachaTable> GetGachaGroupAvailableItem(int group) {
    const RowList<GachaTable>* draws = GetGachaGroup(group);
    return draws ? *draws : RowList<GachaTable>();
}

Row<GachaTable> GetRandomGacha(int group, engine::Random& random) {
    const RowList<GachaTable>* draws = GetGachaGroup(group);
    if (!draws) return nullptr;
    int drawn = random.Range(0, Derived::Instance().weights.Get(group));
    for (const Row<GachaTable>& row : *draws) {
        if (drawn < row->probability) return row;
        drawn -= row->probability;
    }
    return draws->front();
}

Row<ItemTable> GetSkillItemInfo(int id) {
    const Row<ItemTable> row = GetNullableData<ItemTable>(id);
    return row ? row : ZeroRow<ItemTable>();
}

RowList<ItemTable> GetStartSkillItemInfos() {
    RowList<ItemTable> items;
    for (const int id : ContentsConf()->stagereadyitem) items.push_back(GetSkillItemInfo(id));
    return items;
}

RowList<ItemTable> GetIngameSkillItemInfos() {
    RowList<ItemTable> items;
    for (const int id : ContentsConf()->ingamestageitem) items.push_back(GetSkillItemInfo(id));
    return items;
}

}  // namespace game::GameTableManager
