#include <set>

#include "game/player/events/CapsuleEvent.h"
#include "game/player/events/EventState.h"

namespace game {
namespace {

struct CapsuleEvent : EventState {
    CapsuleEvent() {
        conf.eCapsuleRequire = {5, 8, 9};
        GameTableManager::SetConfiguration(MakeRow(conf));
        Table<EventCapsuleTable>({{1001, kPrize, 3}, {1002, kPrize, 3}, {1003, kPrize, 3}, {1004}});
    }
};

std::function<bool()> Draw(int type) {
    return Sending<EventCapsuleMsg>([type](auto& m) {
        m.type = static_cast<std::int16_t>(type);
        m.picked = 1001;
        m.reward.itemId = kPrize;
        m.reward.quantity = 3;
    });
}

TEST_F(CapsuleEvent, GivesEachCapsuleOnce) {
    Check({
        {.name = "for quests",
         .event = "CAPSULE",
         .before = {{today}, {8, 1, 1}, {1003}},
         .after = {{today}, {8, 2, 1}, {1003, 1001}},
         .prizes = 3,
         .send = Draw(0),
         .refused = {{{today}, {7, 1, 1}, {1003}},
                     {{today}, {99, 3, 1}, {1003}},
                     {{today}, {8, 1, 1}, {1001}}}},
        {.name = "for a film",
         .event = "CAPSULE",
         .before = {{today}, {5, 1, 2}, {}},
         .after = {{today}, {5, 1, 3}, {1001}},
         .prizes = 3,
         .send = Draw(1),
         .refused = {{{today}, {5, 1, 3}, {}}, {{today}, {5, 1, 2}, {1001}}}},
    });
}

TEST_F(CapsuleEvent, SaysHowFarTheNextDrawIs) {
    struct Case {
        EventRow draws, taken;
        int step, require, films;
        bool isEmpty;
    };
    for (const Case& c : {Case{{9, 0, 0}, {}, 1, 5, 3, false}, Case{{9, 1, 2}, {}, 2, 8, 1, false},
                          Case{{9, 3, 2}, {}, 3, 9, 1, false}, Case{{9, 3, 3}, {}, 3, 9, 0, true},
                          Case{{9, 1, 2}, {1001, 1002, 1003}, 2, 8, 0, true}}) {
        const EventApiData record{.data = {{today}, c.draws, c.taken}};
        EXPECT_EQ(NextCapsuleStep(record).number, c.step);
        EXPECT_EQ(NextCapsuleStep(record).require, c.require);
        EXPECT_EQ(CapsuleAdDrawsLeft(record), c.films);
        EXPECT_EQ(IsCapsuleMachineEmpty(record), c.isEmpty);
        if (c.isEmpty) EXPECT_FALSE(ShowCapsuleBadge(record));
    }
}

TEST_F(CapsuleEvent, PicksFromWhatIsLeft) {
    engine::Random random{5};
    std::set<int> picked;
    for (int i = 0; i < 40; ++i) picked.insert(PickCapsule({.data = {{}, {}, {1002}}}, random)->index);
    EXPECT_EQ(picked, (std::set{1001, 1003}));
    EXPECT_FALSE(PickCapsule({.data = {{}, {}, {1001, 1002, 1003}}}, random));
}

}  // namespace
}  // namespace game
