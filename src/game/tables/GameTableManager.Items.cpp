#include "game/tables/GameTableManager.h"

#include <algorithm>
#include <limits>

#include "game/tables/ConfigurationTables.h"

namespace game {

void GameTableManager::LoadItemTable() {
    AddTable<ItemTable>("item.csv");
    AddTable<PieceTable>("piece.csv");
    AddTable<GachaTable>("gacha.csv");
    AddTable<PackageTable>("package.csv");
    ItemTableWrapping();
    GachaTableWrapping();
    SkillItemTableWrapping();
}

void GameTableManager::ItemTableWrapping() {
    ItemTypeTable.Clear();
    for (const auto& [index, row] : RowsOf<ItemTable>()) {
        ItemTypeTable[static_cast<ItemType>(row->invenType)].push_back(GetItemTable(index));
    }
}

// Only what can be drawn is kept.
void GameTableManager::GachaTableWrapping() {
    GachaTypeTable.Clear();
    GachaTypeTotalProbability.Clear();
    for (const auto& [index, row] : RowsOf<GachaTable>()) {
        const GachaConfigData* config = row->type == 0 ? mGachaConfigData.Find(row->itemId) : nullptr;
        const int weight = config ? config->probability : row->probability;
        if (weight < 1) continue;
        Row<GachaTable> weighted = row;
        if (config) {
            GachaTable copy = *row;
            copy.probability = weight;
            weighted = MakeRow(copy);
        }
        GachaTypeTable[row->type].push_back(std::move(weighted));
        int& total = GachaTypeTotalProbability[row->type];
        total += std::min(weight, std::numeric_limits<int>::max() - total);
    }
}

const RowList<ItemTable>* GameTableManager::GetItemListOfType(ItemType type) const {
    return ItemTypeTable.Find(type);
}

int GameTableManager::GetItemListCountOfType(ItemType type) const {
    const RowList<ItemTable>* items = GetItemListOfType(type);
    return items ? static_cast<int>(items->size()) : 0;
}

Row<ItemTable> GameTableManager::GetItemTable(int index) const {
    const Row<ItemTable> row = FindNullableData<ItemTable>(index);
    const ItemConfigData* config = mItemConfigData.Find(index);
    if (!row || !config) return row;
    ItemTable copy = *row;
    copy.show = config->show;
    return MakeRow(std::move(copy));
}

const RowList<GachaTable>* GameTableManager::GetGachaGroup(int group) const {
    return GachaTypeTable.Find(group);
}

RowList<GachaTable> GameTableManager::GetGachaGroupAvailableItem(int group) const {
    const RowList<GachaTable>* draws = GetGachaGroup(group);
    return draws ? *draws : RowList<GachaTable>();
}

Row<GachaTable> GameTableManager::GetRandomGacha(int group, engine::Random& random) const {
    const RowList<GachaTable>* draws = GetGachaGroup(group);
    if (!draws) return nullptr;
    int drawn = random.Range(0, GachaTypeTotalProbability.Get(group));
    for (const Row<GachaTable>& row : *draws) {
        if (drawn < row->probability) return row;
        drawn -= row->probability;
    }
    return draws->front();
}

Row<ItemTable> GameTableManager::GetSkillItemInfo(int id) const {
    const Row<ItemTable> row = FindNullableData<ItemTable>(id);
    return row ? row : ZeroRow<ItemTable>();
}

RowList<ItemTable> GameTableManager::GetStartSkillItemInfos() const {
    RowList<ItemTable> items;
    if (!ContentsConf) return items;
    for (const int id : ContentsConf->stagereadyitem) items.push_back(GetSkillItemInfo(id));
    return items;
}

RowList<ItemTable> GameTableManager::GetIngameSkillItemInfos() const {
    RowList<ItemTable> items;
    if (!ContentsConf) return items;
    for (const int id : ContentsConf->ingamestageitem) items.push_back(GetSkillItemInfo(id));
    return items;
}

ShopTabTalbeType GameTableManager::GetSkillItemTab(int id) const {
    return mDicSkillItemShopTab.Get(id);
}

}  // namespace game
