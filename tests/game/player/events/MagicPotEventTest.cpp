#include "game/player/events/EventState.h"
#include "game/player/events/MagicPotEvent.h"

namespace game {
namespace {

using MagicPotEvent = EventState;

TEST_F(MagicPotEvent, GivesWhatWasWon) {
    conf.eMagicpotCount = 10;
    GameTableManager::SetConfiguration(MakeRow(conf));
    RewardItem reward;
    reward.itemId = kPrize;
    reward.quantity = 3;
    Check({
        {"brew",
         "MAGICPOT",
         {{today}, {50}, {5, 1, 1}},
         {{today}, {30}, {5, 1, 1}},
         3,
         Sending<EventMagicPotMsg>([=](auto& m) {
             m.price = 20;
             m.reward = reward;
         })},
        {"herbs for blocks",
         "MAGICPOT",
         {{today}, {50}, {5, 1, 1}},
         {{today}, {60}, {5, 2, 1}},
         0,
         Sending<EventMagicPotAddMsg>([](auto& m) { m.no = 2; })},
        {"herbs on a new day",
         "MAGICPOT",
         {{today - 1}, {50}, {5, 1, 1}},
         {{today}, {60}, {0, 0, 2}},
         0,
         Sending<EventMagicPotAddMsg>([](auto& m) {
             m.type = 1;
             m.no = 2;
         })},
    });
}

}  // namespace
}  // namespace game
