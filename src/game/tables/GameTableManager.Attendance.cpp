#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "game/tables/AttendanceTables.h"
#include "game/tables/CollectionTables.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableHost.h"

namespace game {
namespace {

enum OpenType { kAlways, kFromStage, kAfterGroup };

}  // namespace

void GameTableManager::LoadAttendanceTable() {
    AddTable<ReturnGiftTable>("return_gift.csv");
    AddTable<AttendanceTable>("attendance.csv");
    AddTable<AttendancePresentTable>("atten_present.csv");
    SetReturnGiftTable();
    SetAttendanceTable();
    AttendancePresentTableWrapping();
}

void GameTableManager::SetReturnGiftTable() {
    mReturnGiftWrappingTable = SortedRows(RowsOf<ReturnGiftTable>(), &ReturnGiftTable::day);
}

void GameTableManager::SetAttendanceTable() {
    mAttendanceTable.Clear();
    mStartAttendaceIndex = 0;
    for (const auto& [index, row] : RowsOf<AttendanceTable>()) {
        if (mStartAttendaceIndex == 0 || mStartAttendaceIndex > index) mStartAttendaceIndex = index;
        const int weekday = row->day % 7 == 0 ? 7 : row->day % 7;
        mAttendanceTable[row->attendanceNum][row->week].Add(weekday, row);
    }
}

void GameTableManager::AttendancePresentTableWrapping() {
    mPresentWrappingTable = SortedRows(RowsOf<AttendancePresentTable>(), &AttendancePresentTable::index);
}

const TableRows<AttendanceTable>* GameTableManager::GetDicAttendanceWeek(int attendance, int week) const {
    const auto* weeks = mAttendanceTable.Find(attendance);
    return weeks ? weeks->Find(week) : nullptr;
}

void GameTableManager::LoadCollectGoodsTable() {
    AddTable<CollectGroupTable>("collect_group.csv");
    AddTable<CollectGoodsTable>("collect_goods.csv");
    AddTable<CollectPieceTable>("collect_piece.csv");
    WrappingCollectGoodsTable();
}

void GameTableManager::WrappingCollectGoodsTable() {
    mDicGoodsTable.Clear();
    for (const auto& [index, row] : RowsOf<CollectGoodsTable>()) mDicGoodsTable[row->group].Add(index, row);
}

RowList<CollectGroupTable> GameTableManager::GetOpenCollectGroupCount() const {
    RowList<CollectGroupTable> open;
    for (const auto& [index, row] : RowsOf<CollectGroupTable>()) {
        if (IsOpenCollectGroup(*row)) open.push_back(row);
    }
    return open;
}

bool GameTableManager::IsOpenCollectGroup(const CollectGroupTable& group) const {
    switch (group.openType) {
        case kAlways: return true;
        case kFromStage: return TableHost::Get().GetBestStageNormal() >= group.openNum;
        case kAfterGroup: {
            const RowList<CollectGoodsTable> goods = GetGoodsListFromGroup(group.openNum);
            if (goods.empty()) return false;
            const Row<CollectGoodsTable>& last =
                *std::ranges::max_element(goods, {}, [](const auto& row) { return row->index; });
            return TableHost::Get().GetGoodsIndex(last->group) == last->index &&
                   TableHost::Get().IsGoodsGroupComplete(group.openNum);
        }
        default: return false;
    }
}

RowList<CollectGoodsTable> GameTableManager::GetGoodsListFromGroup(int groupId) const {
    RowList<CollectGoodsTable> goods;
    if (const TableRows<CollectGoodsTable>* rows = mDicGoodsTable.Find(groupId)) {
        for (const auto& [index, row] : *rows) goods.push_back(row);
    }
    return goods;
}

int GameTableManager::GetMaxGoodsCntFromGroup(int groupId) const {
    const TableRows<CollectGoodsTable>* goods = mDicGoodsTable.Find(groupId);
    return goods ? static_cast<int>(goods->size()) : 0;
}

std::string GameTableManager::GetPieceTypeName(int pieceTypeNum) const {
    const Row<CollectPieceTable> piece = FindNullableData<CollectPieceTable>(pieceTypeNum);
    return piece ? piece->pieceImg : "";
}

int GameTableManager::GetTotalPieceCntFromGoods(int goodsId) const {
    const Row<CollectGoodsTable> goods = FindNullableData<CollectGoodsTable>(goodsId);
    const Row<CollectPieceTable> piece =
        goods ? FindNullableData<CollectPieceTable>(goods->pieceType) : nullptr;
    return piece ? piece->pieceNum : 0;
}

}  // namespace game
