#include "game/tables/GameTableManager.h"

#include "game/tables/AttendanceTables.h"
#include "game/tables/CollectionTables.h"

namespace game {

void GameTableManager::LoadAttendanceTable() {
    AddTable<ReturnGiftTable>("return_gift.csv");
    AddTable<AttendanceTable>("attendance.csv");
    AddTable<AttendancePresentTable>("atten_present.csv");
}

void GameTableManager::LoadCollectGoodsTable() {
    AddTable<CollectGroupTable>("collect_group.csv");
    AddTable<CollectGoodsTable>("collect_goods.csv");
    AddTable<CollectPieceTable>("collect_piece.csv");
}

}  // namespace game
