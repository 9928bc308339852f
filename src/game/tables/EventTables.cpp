#include "game/tables/EventTables.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<EventRunTable, EventBoosterTable, EventBingoRewardTable, EventWakeTable,
                               EventRouletteTable, EventMarble, EventMarbleBoard, EventFortuneTable,
                               EventCapsuleTable, EventFloristTable, EventMagicpotTable, EventTreasureTable,
                               EventNightShiftTable, EventNightShiftQuestTable, EventWaffleTable,
                               EventWaffleGachaTable, EventBlockCollectTable>
    kClasses;

}  // namespace
}  // namespace game
