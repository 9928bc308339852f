#include "game/tables/GameTableManager.h"

#include "game/tables/ItemTables.h"

namespace game {

void GameTableManager::LoadShopTable() {
    AddTable<ShopTable>("shop.csv");
}

}  // namespace game
