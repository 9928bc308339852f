#pragma once

#include <cstdint>
#include <optional>

#include "game/net/records/GoodsRecords.h"

namespace game {
struct ItemTable;
}

// Everything the player owns that has no counter in Goods.h. An item is counted, or it is a period: then its
// one row says when that ends, and more of it lengthens it. All items with the same base share a row.
namespace game::CachingManager {

// Nothing when the player has none, or when its period is over. Good until items are added or looked up.
ItemApiData* GetInventoryInfo(int itemid);
std::int64_t PeriodEnd(int itemId);  // of what lasts for a while
std::optional<ItemApiData> GetInventoryInfoCopy(int itemid);
std::optional<ItemApiData> GetCopyItems(int index);  // the row under this very id, whatever it says
bool IsHaveItem(int itemIndex);

void AddBaseItem(int itemid, std::int64_t addCount);
void CreatAndAddItem(int itemid, std::int64_t addCount);
std::optional<ItemApiData> CreateItemAPiData(int itemid, std::int64_t addCount);
void ItemQuantityAdd(ItemApiData& item, int itemid, std::int64_t addCount);

// Of periods that run by the device's clock. What it had ended comes back once, in case it was wrong; from
// then on the end goes back with the clock, or an hour would never be over.
void OnClockSetBack(std::int64_t seconds);

// --- What accounts start with
void AddItemInitialize();
void SetInitializeItem(int itemid, std::int64_t setCount);
// An item for each stage cleared before there was that item; once.
void StartItemInitialize();

// Rows that were kept under the id of a package move to their base.
void PeriodItemWrapping();
ItemApiData CreatePeriodItemWrapping(const ItemApiData& current, const ItemTable& table);

}  // namespace game::CachingManager
