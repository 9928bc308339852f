#include "game/player/events/EventState.h"
#include "game/player/events/MagicPotEvent.h"

namespace game {
namespace {

using MagicPotEvent = EventState;

TEST_F(MagicPotEvent, GivesWhatWasWon) {
    conf.eMagicpotCount = 10;
    conf.eMagicpotRequire = {1, 5};
    GameTableManager::SetConfiguration(MakeRow(conf));
    RewardItem reward;
    reward.itemId = kPrize;
    reward.quantity = 3;
    Check({
        {.name = "brew",
         .event = "MAGICPOT",
         .before = {{today}, {50}, {5, 1, 1}},
         .after = {{today}, {30}, {5, 1, 1}},
         .prizes = 3,
         .send = Sending<EventMagicPotMsg>([=](auto& m) {
             m.price = 20;
             m.reward = reward;
         }),
         .refused = {{{today}, {19}, {5, 1, 1}}}},
        {.name = "bottles for blocks",
         .event = "MAGICPOT",
         .before = {{today}, {50}, {5, 1, 1}},
         .after = {{today}, {60}, {5, 2, 1}},
         .prizes = 0,
         .send = Sending<EventMagicPotAddMsg>([](auto& m) { m.no = 2; }),
         .refused = {{{today}, {50}, {4, 1, 1}}, {{today}, {50}, {99, 2, 1}}, {{today}, {50}, {99, 0, 1}}}},
        {.name = "bottles on a new day",
         .event = "MAGICPOT",
         .before = {{today - 1}, {50}, {5, 1, 1}},
         .after = {{today}, {60}, {0, 0, 2}},
         .prizes = 0,
         .send = Sending<EventMagicPotAddMsg>([](auto& m) {
             m.type = 1;
             m.no = 2;
         }),
         .refused = {{{today}, {50}, {5, 1, 2}}}},
    });
}

}  // namespace
}  // namespace game
