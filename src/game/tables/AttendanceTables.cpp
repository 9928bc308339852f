#include "game/tables/AttendanceTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<ReturnGiftTable, AttendanceTable, AttendancePresentTable> kClasses;

}  // namespace
}  // namespace game
