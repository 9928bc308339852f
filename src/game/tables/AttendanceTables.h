#pragma once

#include <cstdint>

#include "engine/core/ClassInfo.h"
#include "game/tables/GameTableManager.h"

namespace game {

// "return_gift.csv"
struct ReturnGiftTable {
    std::int16_t day = 0;
    int index = 0;
    int giftId = 0;
    int giftCount = 0;
    DESCRIBE(ReturnGiftTable, engine::NoBase, day, index, giftId, giftCount)
};

// "attendance.csv"
struct AttendanceTable {
    int index = 0;
    int next = 0;
    std::int16_t attendanceNum = 0;
    std::int16_t week = 0;
    std::int16_t day = 0;
    int rewardId = 0;
    int rewardCount = 0;
    DESCRIBE(AttendanceTable, engine::NoBase, index, next, attendanceNum, week, day, rewardId, rewardCount)
};

// "atten_present.csv"
struct AttendancePresentTable {
    std::int16_t index = 0;
    int rewardId = 0;
    int rewardId2 = 0;
    std::int64_t rewardCount = 0;
    std::int64_t rewardCount2 = 0;
    DESCRIBE(AttendancePresentTable, engine::NoBase, index, rewardId, rewardId2, rewardCount, rewardCount2)
};

namespace GameTableManager {

void LoadAttendanceTable();
void SetReturnGiftTable();
void SetAttendanceTable();
void AttendancePresentTableWrapping();

const TableRows<AttendanceTable>* GetDicAttendanceWeek(int attendance, int week);  // by weekday, 1 to 7
const RowList<AttendancePresentTable>& GetAttendancePresentTable();
const RowList<ReturnGiftTable>& GetReturnGiftTables();
int StartAttendaceIndex();  // the first row of all; 0: none

}  // namespace GameTableManager

}  // namespace game
