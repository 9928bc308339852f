#include "game/player/events/EventState.h"
#include "game/player/events/FortuneEvent.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

using FortuneEvent = EventState;

TEST_F(FortuneEvent, GivesWhatWasWon) {
    Table<EventFortuneTable>({{.index = 1001}, {.index = 1002}});
    const GachaTable draw{.itemId = kPrize, .count = 3};
    const std::int64_t soon = Now() + 60;
    Check({
        {"cookie",
         "FORTUNE",
         {{today}, {0}},
         {{today}, {soon}},
         3,
         Sending<EventFortuneMsg>([=](auto& m) {
             m.level = 2;
             m.table = draw;
         }),
         1001,
         1002},
    });
}

}  // namespace
}  // namespace game
