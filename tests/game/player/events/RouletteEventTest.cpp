#include "game/player/events/EventState.h"
#include "game/player/events/RouletteEvent.h"

namespace game {
namespace {

using RouletteEvent = EventState;

TEST_F(RouletteEvent, GivesWhatIsWonOrEarned) {
    conf.eRouletteRequire = {1, 3, 5, 9};
    GameTableManager::SetConfiguration(MakeRow(conf));
    const auto spin = Sending<EventRouletteMsg>([](auto& m) { m.table = {.itemId = kPrize, .count = 3}; });
    Check({
        {"spin", "ROULETTE", {{today}, {5, 5, 5, 5}, {}}, {{today}, {5, 5, 4, 6}, {}}, 3, spin},
        {"spin too many", "ROULETTE", {{today}, {5, 5, 0, 5}, {}}, {{today}, {5, 5, 0, 6}, {}}, 3, spin},
        {.name = "reward for spins",
         .event = "ROULETTE",
         .before = {{today}, {5, 5, 5, 5}, {4}},
         .after = {{today}, {5, 5, 5, 5}, {4, 5}},
         .prizes = 3,
         .send = Sending<EventRouletteRewardMsg>([](auto& m) {
             m.count = 5;
             m.table = {.requireCount = 5, .rewardId = kPrize, .rewardCount = 3};
         }),
         .refused = {{{today}, {5, 5, 5, 4}, {4}}, {{today}, {5, 5, 5, 5}, {4, 5}}}},
        {.name = "ticket",
         .event = "ROULETTE",
         .before = {{today}, {5, 2, -1, 5}, {}},
         .after = {{today}, {5, 3, 1, 5}, {}},
         .prizes = 0,
         .send = Sending<EventRouletteAddMsg>([](auto& m) { m.roulette = 3; }),
         .refused = {{{today}, {4, 2, 0, 5}, {}}, {{today}, {99, 4, 0, 5}, {}}},
         .isDoneAfterTheEnd = false},
    });
}

}  // namespace
}  // namespace game
