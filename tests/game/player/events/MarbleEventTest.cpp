#include "game/player/events/EventState.h"
#include "game/player/events/MarbleEvent.h"

namespace game {
namespace {

using MarbleEvent = EventState;
using Cell = MarbleBoardCellType;

TEST_F(MarbleEvent, GivesWhatIsReachedOrEarned) {
    conf.eMarbleRequire = {1, 3, 5, 9};
    conf.eMarbleProvision = {1, 1, 1, 1};
    GameTableManager::SetConfiguration(MakeRow(conf));
    Check({
        {.name = "throw",
         .event = "MARBLE",
         .before = {{today}, {1001, 5, 5, 1, 5}, {}},
         .after = {{today}, {1002, 5, 5, 0, 6}, {}},
         .prizes = 3,
         .send = Sending<EventMarbleMsg>([](auto& m) {
             m.move = 1;
             m.tableList = {MakeRow<EventMarbleBoard>({Cell::START, 1001}),
                            MakeRow<EventMarbleBoard>({Cell::SPECIAL, 1002, 0, kPrize, 3})};
         }),
         .refused = {{{today}, {1001, 5, 5, 0, 5}, {}}}},
        {.name = "reward for rounds",
         .event = "MARBLE",
         .before = {{today}, {5, 5, 5, 5, 5}, {}},
         .after = {{today}, {5, 5, 5, 5, 5}, {2}},
         .prizes = 3,
         .send = Sending<EventMarbleRewardMsg>(
             [](auto& m) { m.table = {.requireCount = 2, .rewardId = kPrize, .rewardCount = 3}; }),
         .last = 2,
         .lastAfter = 2,
         .refused = {{{today}, {5, 5, 5, 5, 5}, {2}}}},
        {.name = "ticket",
         .event = "MARBLE",
         .before = {{today}, {5, 5, 2, 5, 5}, {}},
         .after = {{today}, {5, 5, 3, 6, 5}, {}},
         .prizes = 0,
         .send = Sending<EventMarbleAddMsg>([](auto& m) { m.dice = 3; }),
         .refused = {{{today}, {5, 4, 2, 5, 5}, {}}, {{today}, {5, 99, 4, 5, 5}, {}}},
         .isDoneAfterTheEnd = false},
    });
}

// On a round board of five cells: a start that gives nothing, one forward, more dice, four back, and a prize.
TEST_F(MarbleEvent, LeadsThePieceRoundTheBoard) {
    const EventApiData& record = Begin("MARBLE", {{today}, {0, 0, 0, 1, 0}, {}});
    EventMarbleMsg message;
    for (const EventMarbleBoard& cell : {EventMarbleBoard{Cell::START, 1001},
                                         {Cell::FORWARD, 1002, 1},
                                         {Cell::DICE, 1003, 2},
                                         {Cell::BACK, 1004, -4},
                                         {Cell::NORMAL, 1005, 0, kPrize, 30}}) {
        message.tableList.push_back(MakeRow(cell));
    }
    struct Throw {
        int from, dice, rests, left, rounds;
        std::int64_t prizes;
    };
    for (const Throw& t : {Throw{0, 1, 1003, 2, 0, 0}, Throw{2, 1, 1005, 1, 0, 30},
                           Throw{0, 6, 1003, 2, 1, 30}, Throw{4, 1, 1001, 1, 2, 30}}) {
        message.currentPos = static_cast<std::int16_t>(t.from);
        message.move = static_cast<std::int16_t>(t.dice);
        EXPECT_TRUE(MessageHandlers::Dispatch(message));
        EXPECT_EQ(GetEventValue(&record, MarbleCell::kPlace), t.rests);
        EXPECT_EQ(GetEventValue(&record, MarbleCell::kDice), t.left);
        EXPECT_EQ(record.last, t.rounds);
        EXPECT_EQ(Prizes(), t.prizes);
    }
    EXPECT_EQ(GetCellPos(nullptr, -20, 20), 0);
    EXPECT_EQ(GetCellPos(nullptr, -3, 20), 17);
}

}  // namespace
}  // namespace game
