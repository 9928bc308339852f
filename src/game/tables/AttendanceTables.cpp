#include "game/tables/AttendanceTables.h"

#include "game/foundation/Singleton.h"
#include "game/tables/SortedRows.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    // By attendanceNum, then by week.
    engine::OrderedMap<int, engine::OrderedMap<int, TableRows<AttendanceTable>>> weeks;
    RowList<AttendancePresentTable> presents;
    RowList<ReturnGiftTable> returnGifts;
    int startIndex = 0;
};

const TableFiles kFiles{
    TableOf<ReturnGiftTable>("return_gift.csv", {{"giftId", "item.csv"}}),
    TableOf<AttendanceTable>("attendance.csv", {{"next", "attendance.csv"}, {"rewardId", "item.csv"}}),
    TableOf<AttendancePresentTable>("atten_present.csv",
                                    {{"rewardId", "item.csv"}, {"rewardId2", "item.csv"}}),
};

}  // namespace

void LoadAttendanceTable() {
    kFiles.Load();
    SetReturnGiftTable();
    SetAttendanceTable();
    AttendancePresentTableWrapping();
}

void SetReturnGiftTable() {
    Derived::Instance().returnGifts = SortedRows(RowsOf<ReturnGiftTable>(), &ReturnGiftTable::day);
}

void SetAttendanceTable() {
    auto& [weeks, presents, returnGifts, startIndex] = Derived::Instance();
    weeks.Clear();
    startIndex = 0;
    for (const auto& [index, row] : RowsOf<AttendanceTable>()) {
        if (startIndex == 0 || startIndex > index) startIndex = index;
        const int weekday = row->day % 7 == 0 ? 7 : row->day % 7;
        weeks[row->attendanceNum][row->week].Add(weekday, row);
    }
}

void AttendancePresentTableWrapping() {
    Derived::Instance().presents =
        SortedRows(RowsOf<AttendancePresentTable>(), &AttendancePresentTable::index);
}

const TableRows<AttendanceTable>* GetDicAttendanceWeek(int attendance, int week) {
    const auto* weeks = Derived::Instance().weeks.Find(attendance);
    return weeks ? weeks->Find(week) : nullptr;
}

const RowList<AttendancePresentTable>& GetAttendancePresentTable() {
    return Derived::Instance().presents;
}

const RowList<ReturnGiftTable>& GetReturnGiftTables() {
    return Derived::Instance().returnGifts;
}

int StartAttendaceIndex() {
    return Derived::Instance().startIndex;
}

}  // namespace game::GameTableManager
