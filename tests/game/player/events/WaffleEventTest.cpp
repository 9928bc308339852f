#include "game/player/events/EventState.h"
#include "game/player/events/WaffleEvent.h"

namespace game {
namespace {

using WaffleEvent = EventState;

TEST_F(WaffleEvent, GivesWhatWasWon) {
    const EventWaffleTable waffle{.requireCount = 5, .index = 8, .rewardId = kPrize, .rewardCount = 3};
    Check({
        {"waffle",
         "WAFFLE",
         {{0}, {25}, {4}, {}},
         {{0}, {15}, {5}, {}},
         3,
         Sending<EventWaffleGachaMsg>([](auto& m) { m.table = {.index = kDraws, .gachaPrice = 10}; }),
         0,
         0,
         {{{0}, {9}, {4}, {}}},
         false},
        {"waffle reward",
         "WAFFLE",
         {{0}, {25}, {5}, {7}},
         {{0}, {25}, {5}, {7, 8}},
         3,
         Sending<EventWaffleRewardMsg>([=](auto& m) { m.table = waffle; }),
         0,
         0,
         {{{0}, {25}, {4}, {}}, {{0}, {25}, {5}, {8}}},
         false},
    });
    Begin("WAFFLE", {{0}, {25}, {4}, {}});
    EXPECT_FALSE(Sending<EventWaffleGachaMsg>([](auto& m) { m.table.index = 404; })());
    EXPECT_EQ(Prizes(), 0);
}

}  // namespace
}  // namespace game
