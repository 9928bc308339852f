#include "game/player/events/BingoEvent.h"
#include "game/player/Events.h"
#include "game/player/PlayerState.h"
#include "game/tables/EventTables.h"

namespace game {
namespace {

struct EventBadgesTest : PlayerState {};

TEST_F(EventBadgesTest, ShowWhatThereIsToTakeOrToDo) {
    conf.eRouletteRequire = {10, 20};
    conf.eMarbleRequire = {10, 20};
    conf.eMarbleProvision = {1, 1};
    conf.eCapsuleRequire = {10, 20, 30};
    conf.eMagicpotRequire = {10, 20};
    GameTableManager::SetConfiguration(MakeRow(conf));
    Table<EventRunTable>({{.index = 1, .step = 1, .stage = 5}});
    Table<EventWakeTable>({{.index = 1, .requireCount = 3}});
    Table<EventRouletteTable>({{.index = 1, .requireCount = 3}});
    Table<EventMarble>({{.index = 1, .requireCount = 3}});
    Table<EventCapsuleTable>({{1001, 10, 50}});
    Table<EventFortuneTable>({{.index = 1}, {.index = 2}});
    Table<EventFloristTable>({{.limitType = LimitDayType::Day, .price = 10, .index = 8, .limitCount = 1}});
    Table<EventMagicpotTable>({{.index = 1, .gachaPrice = 7}});
    Table<EventTreasureTable>({{.index = 31, .require = 4}});
    Table<EventWaffleGachaTable>({{.index = 1, .gachaPrice = 10}});
    Table<EventWaffleTable>({{.requireCount = 3, .index = 1}});
    Table<EventNightShiftTable>({{.requireCount = 3, .index = 1}});
    Table<EventNightShiftQuestTable>({{.index = 10001, .target = {41, 42, 43}, .require = {5, 5, 5}}});
    state.stageCache.final = 10010;
    time.SetRealServerTime(Now());

    const std::int64_t today = time.DayExprieLong(), yesterday = today - kDay;
    using Rows = std::vector<std::vector<std::int64_t>>;
    struct Case {
        const char* name;
        bool shows;
        Rows data;
        int last = 0;
    };
    for (const Case& c : {
             Case{"RUN", true, {{10004}, {}}},
             Case{"RUN", false, {{10004}, {1}}},
             Case{"RUN", false, {{10005}, {}}},
             Case{"BOMB", true, {{10}, {0}}},
             Case{"BOMB", false, {{10}, {1}}},
             Case{"BOMB", false, {{1000}, {20}}},
             Case{"WAKE", true, {{today}, {}, {}}, 3},
             Case{"WAKE", false, {{today}, {}, {3}}, 3},
             Case{"WAKE", false, {{today}, {}, {}}, 2},
             Case{"ROULETTE", true, {{today}, {0, 0, 1, 0}, {3}}},
             Case{"ROULETTE", true, {{today}, {0, 0, 0, 3}, {}}},
             Case{"ROULETTE", true, {{today}, {20, 1, 0, 0}, {}}},
             Case{"ROULETTE", false, {{today}, {19, 1, 0, 3}, {3}}},
             Case{"MARBLE", true, {{today}, {0, 0, 0, 1, 0}, {}}},
             Case{"MARBLE", true, {{today}, {0, 10, 0, 0, 0}, {}}},
             Case{"MARBLE", true, {{today}, {0, 0, 0, 0, 0}, {}}, 3},
             Case{"MARBLE", false, {{today}, {0, 10, 1, 0, 0}, {3}}, 3},
             Case{"FORTUNE", true, {{today}, {0}}},
             Case{"FORTUNE", false, {{today}, {Now() + 9}}},
             Case{"FORTUNE", true, {{today}, {0}}, 1001},
             Case{"FORTUNE", false, {{today}, {0}}, 1002},
             Case{"CAPSULE", true, {{today}, {20, 1, 0}, {}}},
             Case{"CAPSULE", false, {{today}, {19, 1, 0}, {}}},
             Case{"CAPSULE", false, {{today}, {99, 5, 0}, {}}},
             Case{"FLORIST", true, {{today}, {10}, {}, {}}},
             Case{"FLORIST", false, {{today}, {9}, {}, {}}},
             Case{"FLORIST", false, {{today}, {10}, {8}, {1}}},
             Case{"FLORIST", true, {{yesterday}, {10}, {8}, {1}}},
             Case{"MAGICPOT", true, {{today}, {7}, {0, 0, 0}}},
             Case{"MAGICPOT", true, {{today}, {0}, {20, 1, 0}}},
             Case{"MAGICPOT", false, {{today}, {6}, {20, 2, 0}}},
             Case{"TREASURE", true, {{today}, {0, 31}, {0, 4}, {}}},
             Case{"TREASURE", false, {{today}, {0, 31}, {4, 0}, {}}},
             Case{"TREASURE", false, {{today}, {0, 31}, {0, 4}, {31}}},
             Case{"WAFFLE", true, {{0}, {10}, {0}, {}}},
             Case{"WAFFLE", true, {{0}, {0}, {3}, {}}},
             Case{"WAFFLE", false, {{0}, {9}, {3}, {1}}},
             Case{"NIGHTSHIFT", true, {{today, 3}, {}, {0, 0, 0}, {}}, 10001},
             Case{"NIGHTSHIFT", true, {{today, 3}, {1}, {0, 0, 5}, {42}}, 10001},
             Case{"NIGHTSHIFT", false, {{today, 3}, {1}, {5, 5, 5}, {41, 42, 43}}, 10001},
             Case{"GOLD", false, {{99}}},
         }) {
        const EventMasterData master{
            .name = c.name, .widget = 1, .param1 = 10, .id = 7, .begin = 1, .end = Now() + kDay};
        CachingManager::SetEventMasterData({&master, 1});
        state.eventCache.events.Clear();
        EXPECT_FALSE(CachingManager::IsShowEventAlarm(master)) << c.name << " without a record";
        state.eventCache.events.Set(7, {.name = c.name, .eventId = 7, .last = c.last, .data = c.data});
        EXPECT_EQ(CachingManager::IsShowEventAlarm(master), c.shows)
            << c.name << ' ' << testing::PrintToString(c.data);
    }
}

TEST_F(EventBadgesTest, BingoWantsAWholeLine) {
    Table<EventBingoRewardTable>({{.group = 1, .index = 9, .questList = {1001, 1002}}});
    GameTableManager::WrappingBingoReward();
    using Rows = std::vector<std::vector<std::int64_t>>;
    for (const auto& [data, shows] :
         {std::pair(Rows{{1}, {}, {1001}, {}}, false), std::pair(Rows{{1}, {}, {1002, 1001}, {}}, true),
          std::pair(Rows{{1}, {}, {1002, 1001}, {9}}, false),
          std::pair(Rows{{2}, {}, {1002, 1001}, {}}, false)}) {
        EXPECT_EQ(ShowBingoBadge({.data = data}), shows) << testing::PrintToString(data);
    }
}

}  // namespace
}  // namespace game
