#include "game/player/events/EventState.h"
#include "game/player/events/NightShiftEvent.h"

namespace game {
namespace {

using NightShiftEvent = EventState;

TEST_F(NightShiftEvent, GivesWhatWasWon) {
    const EventNightShiftTable shift{.requireCount = 5, .index = 8, .rewardId = kPrize, .rewardCount = 3};
    const EventNightShiftQuestTable quests{.index = 10002,
                                           .target = {1, 2, 4},
                                           .require = {9, 40, 40},
                                           .rewardId = {0, kPrize, kPrize},
                                           .rewardCount = {0, 3, 3}};
    Check({
        {"night shift's quest",
         "NIGHTSHIFT",
         {{today, 5}, {}, {9, 45, 0}, {1}},
         {{today, 6}, {}, {9, 45, 0}, {1, 2}},
         3,
         Sending<EventNightShiftQuestRewardMsg>([=](auto& m) {
             m.index = 1;
             m.table = quests;
         }),
         10002,
         10002,
         {{{today, 5}, {}, {9, 39, 0}, {1}}, {{today, 5}, {}, {9, 45, 0}, {2}}},
         false},
        {"night shift's reward",
         "NIGHTSHIFT",
         {{today, 5}, {7}, {0, 0, 0}, {}},
         {{today, 5}, {7, 8}, {0, 0, 0}, {}},
         3,
         Sending<EventNightShiftRewardMsg>([=](auto& m) { m.table = shift; }),
         0,
         0,
         {{{today, 4}, {7}, {0, 0, 0}, {}}, {{today, 5}, {8}, {0, 0, 0}, {}}},
         false},
    });
    struct Quest {
        int day, index;
    };
    for (const Quest& quest : {Quest{10001, 0}, {10002, -1}, {10002, 1}, {10002, 2}}) {
        Begin("NIGHTSHIFT", {{today, 0}, {}, {9, 9, 9}, {}}, 10002);
        EXPECT_FALSE(Sending<EventNightShiftQuestRewardMsg>([&](auto& m) {
            m.index = quest.index;
            m.table = {.index = quest.day,
                       .target = {1, 2},
                       .require = {1, 1},
                       .rewardId = {kPrize, kPrize},
                       .rewardCount = {3}};
        })());
        EXPECT_EQ(Prizes(), 0);
    }
}

TEST_F(NightShiftEvent, HasQuestsAlsoOnAPhoneThatIsBehind) {
    Table<EventNightShiftQuestTable>({{.index = 10001}, {.index = 10002}, {.index = 10003}});
    Begin("NIGHTSHIFT", {});
    const std::int64_t now = Now();
    for (int days = 0; days < 5; ++days) {
        SetUtc(now - days * kDay);
        time.StartTime();
        state.eventCache.events.Clear();
        CachingManager::CheckEventData();
        const int quests = CachingManager::GetEventData(kEvent)->last;
        EXPECT_TRUE(GameTableManager::GetNullableData<EventNightShiftQuestTable>(quests)) << quests;
    }
}

}  // namespace
}  // namespace game
