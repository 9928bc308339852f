#include "game/player/QuestManager.h"
#include "game/player/events/EventState.h"
#include "game/player/events/TreasureEvent.h"
#include "game/tables/BlockTables.h"

namespace game {
namespace {

using TreasureEvent = EventState;

TEST_F(TreasureEvent, OpensEachFullBoxOnce) {
    Table<EventTreasureTable>({{.index = 31, .require = 9}, {.index = 32, .require = 9}});
    const EventRow boxes{31, 32};
    Check({
        {.name = "treasure",
         .event = "TREASURE",
         .before = {{today}, boxes, {0, 9}, {31}},
         .after = {{today}, boxes, {0, 9}, {31, 32}},
         .prizes = 3,
         .send = Sending<EventTreasureMsg>([](auto& m) {
             m.type = 32;
             m.reward.itemId = kPrize;
             m.reward.quantity = 3;
         }),
         .refused = {{{today}, boxes, {9, 8}, {}}, {{today}, boxes, {9, 9}, {32}}}},
    });
}

// A box may leave the table while the event runs.
TEST_F(TreasureEvent, FillsEachBoxWithItsOwnBlocks) {
    Table<BlockData>({{.type = BlockType::Normal, .index = 32, .baseID = 32}});
    Table<EventTreasureTable>({{.index = 32, .require = 9}});
    const EventApiData& record = Begin("TREASURE", {{today}, {31, 32}, {0, 0}, {}});
    for (int block = 0; block < 3; ++block) QuestManager::Instance().AddBlockData(32);
    CachingManager::CountStageInEvents({.stageId = 10001, .isWon = true});
    EXPECT_EQ(record.data[2], (EventRow{0, 3}));
}

}  // namespace
}  // namespace game
