#include "game/tables/GameTableManager.h"

#include "game/tables/ItemTables.h"

namespace game {

void GameTableManager::LoadItemTable() {
    AddTable<ItemTable>("item.csv");
    AddTable<PieceTable>("piece.csv");
    AddTable<GachaTable>("gacha.csv");
    AddTable<PackageTable>("package.csv");
}

}  // namespace game
