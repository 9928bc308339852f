#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "game/app/MessageHandlers.h"
#include "game/flow/EventMessages.h"
#include "game/flow/UIEventRewardData.h"
#include "game/player/EventDataExtensions.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/PlayerState.h"

namespace game {
namespace {

using Rows = std::vector<EventRow>;

constexpr int kPrize = 201, kDraws = 1010;
constexpr std::int64_t kEvent = 7;

// Something that the player does in an event, and what becomes of its record.
struct Action {
    const char* name;
    const char* event;
    Rows before, after;
    int prizes;
    std::function<bool()> send;
    int last = 0, lastAfter = 0;
    std::vector<Rows> refused = {};  // records with which it isn't done
};

template <class Message>
std::function<bool()> Sending(std::function<void(Message&)> fill) {
    return [fill = std::move(fill)] {
        Message message;
        if constexpr (std::is_base_of_v<EventMsg, Message>) message.eventId = kEvent;
        fill(message);
        return MessageHandlers::Dispatch(message);
    };
}

struct EventHandlers : PlayerState, WindowHost {
    EventHandlers() {
        WindowHost::Set(this);
        time.SetRealServerTime(Now());
        conf.eMagicpotCount = 10;
        GameTableManager::SetConfiguration(MakeRow(conf));
        Table<ItemTable>({{.invenType = 2, .index = kPrize, .baseId = kPrize}});
        Table<GachaTable>({{.type = kDraws, .index = 1, .probability = 1, .itemId = kPrize, .count = 3}});
        GameTableManager::GachaTableWrapping();
        Table<EventFortuneTable>({{.index = 1001}, {.index = 1002}});
    }
    ~EventHandlers() override { WindowHost::Set(nullptr); }
    engine::SceneObject* OpenModalWindow(std::string_view, Info info, engine::Callback, SortingLayerType,
                                         LayerInOrderType) override {
        if (auto reward = std::dynamic_pointer_cast<const UIEventRewardData>(info))
            shown += reward->mItemCount;
        return nullptr;
    }

    // The event runs, the player has come so far in it, and has none of its prizes.
    const EventApiData& Begin(const Action& action, const Rows& rows) {
        CachingManager::AddItem(kPrize, -Prizes());
        CachingManager::LogsCache().commons.clear();
        state.eventCache.events.Clear();
        state.SetDirty(false);
        const EventMasterData master{.name = action.event,
                                     .widget = 1,
                                     .param1 = 60,
                                     .id = kEvent,
                                     .begin = Now() - 9,
                                     .end = Now() + 9};
        CachingManager::SetEventMasterData(std::vector{master});
        CachingManager::AddEventData(
            {.name = action.event, .eventId = kEvent, .last = action.last, .data = rows});
        return *CachingManager::GetEventData(kEvent);
    }
    static std::int64_t Prizes() { return CachingManager::GetItemCount(kPrize); }
    std::vector<Action> Actions() const;

    int shown = 0;
};

std::vector<Action> EventHandlers::Actions() const {
    const GachaTable draw{.itemId = kPrize, .count = 3};
    RewardItem reward;
    reward.itemId = kPrize;
    reward.quantity = 3;
    const std::int64_t today = time.DayExprieLong(), soon = Now() + 60;
    const EventFloristTable flower{.price = 20, .index = 8, .itemId = kPrize, .itemCount = 3};
    const EventWaffleTable waffle{.requireCount = 5, .index = 8, .rewardId = kPrize, .rewardCount = 3};
    const EventNightShiftTable shift{.requireCount = 5, .index = 8, .rewardId = kPrize, .rewardCount = 3};
    const EventNightShiftQuestTable quests{.index = 10002,
                                           .target = {1, 2, 4},
                                           .require = {9, 40, 40},
                                           .rewardId = {0, kPrize, kPrize},
                                           .rewardCount = {0, 3, 3}};
    const auto buyFlower = Sending<EventFloristMsg>([=](auto& m) { m.table = flower; });
    const auto spin = Sending<EventRouletteMsg>([=](auto& m) { m.table = draw; });
    return {
        {"lap reward",
         "MARBLE",
         {{today}, {5, 5, 5, 5, 5}, {}},
         {{today}, {5, 5, 5, 5, 5}, {2}},
         3,
         Sending<EventMarbleRewardMsg>(
             [](auto& m) { m.table = {.requireCount = 2, .rewardId = kPrize, .rewardCount = 3}; })},
        {"dice earned",
         "MARBLE",
         {{today}, {5, 5, 5, 5, 5}, {}},
         {{today}, {5, 5, 6, 6, 5}, {}},
         0,
         Sending<EventMarbleAddMsg>([](auto& m) { m.dice = 6; })},
        {"spin", "ROULETTE", {{today}, {5, 5, 5, 5}, {}}, {{today}, {5, 5, 4, 6}, {}}, 3, spin},
        {"spin too many", "ROULETTE", {{today}, {5, 5, 0, 5}, {}}, {{today}, {5, 5, 0, 6}, {}}, 3, spin},
        {"spin reward",
         "ROULETTE",
         {{today}, {5, 5, 5, 5}, {4}},
         {{today}, {5, 5, 5, 5}, {4, 5}},
         3,
         Sending<EventRouletteRewardMsg>([](auto& m) {
             m.count = 5;
             m.table = {.requireCount = 5, .rewardId = kPrize, .rewardCount = 3};
         })},
        {"spin earned",
         "ROULETTE",
         {{today}, {5, 5, -1, 5}, {}},
         {{today}, {5, 6, 1, 5}, {}},
         0,
         Sending<EventRouletteAddMsg>([](auto& m) { m.roulette = 6; })},
        {"strongbox", "BOMB", {{130}, {1}}, {{10}, {2}}, 3, Sending<EventBombMsg>([=](auto& m) {
             m.useCnt = 120;
             m.table = draw;
         })},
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
        {"capsule for quests",
         "CAPSULE",
         {{today}, {5, 1, 1}, {1003}},
         {{today}, {5, 2, 1}, {1003, 1001}},
         3,
         Sending<EventCapsuleMsg>([=](auto& m) {
             m.picked = 1001;
             m.reward = reward;
         })},
        {"capsule for an advertisement",
         "CAPSULE",
         {{today}, {5, 1, 1}, {}},
         {{today}, {5, 1, 2}, {1001}},
         3,
         Sending<EventCapsuleMsg>([=](auto& m) {
             m.type = 1;
             m.picked = 1001;
             m.reward = reward;
         })},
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
        {"treasure",
         "TREASURE",
         {{today}, {31, 32}, {9, 9}, {31}},
         {{today}, {31, 32}, {9, 9}, {31, 32}},
         3,
         Sending<EventTreasureMsg>([=](auto& m) {
             m.type = 32;
             m.reward = reward;
         })},
        {"first flower", "FLORIST", {{today}, {50}, {9}, {2}}, {{today}, {30}, {9, 8}, {2, 1}}, 3, buyFlower},
        {"second flower",
         "FLORIST",
         {{today}, {50}, {8, 9}, {1}},
         {{today}, {30}, {8, 9}, {2, 0}},
         3,
         buyFlower},
        {"line",
         "BINGO",
         {{1}, EventRow(9), {}, {4}},
         {{1}, EventRow(9), {}, {4, 8}},
         3,
         Sending<EventBingoMsg>(
             [](auto& m) { m.table = {.index = 8, .rewardId = kPrize, .rewardCount = 3}; })},
        {"battery", "WAKE", {{today}, {}, {5}}, {{today}, {8}, {5}}, 3, Sending<EventWakeMsg>([=](auto& m) {
             m.stageId = 8;
             m.table = draw;
         })},
        {"step of the clock",
         "WAKE",
         {{today}, {}, {5}},
         {{today}, {}, {5, 10}},
         3,
         Sending<EventWakeRewardMsg>(
             [](auto& m) { m.table = {.requireCount = 10, .rewardId = kPrize, .rewardCount = 3}; })},
        {"waffle",
         "WAFFLE",
         {{0}, {25}, {4}, {}},
         {{0}, {15}, {5}, {}},
         3,
         Sending<EventWaffleGachaMsg>([](auto& m) { m.table = {.index = kDraws, .gachaPrice = 10}; }),
         0,
         0,
         {{{0}, {9}, {4}, {}}}},
        {"waffle reward",
         "WAFFLE",
         {{0}, {25}, {5}, {7}},
         {{0}, {25}, {5}, {7, 8}},
         3,
         Sending<EventWaffleRewardMsg>([=](auto& m) { m.table = waffle; }),
         0,
         0,
         {{{0}, {25}, {4}, {}}, {{0}, {25}, {5}, {8}}}},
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
         {{{today, 5}, {}, {9, 39, 0}, {1}}, {{today, 5}, {}, {9, 45, 0}, {2}}}},
        {"night shift's reward",
         "NIGHTSHIFT",
         {{today, 5}, {7}, {0, 0, 0}, {}},
         {{today, 5}, {7, 8}, {0, 0, 0}, {}},
         3,
         Sending<EventNightShiftRewardMsg>([=](auto& m) { m.table = shift; }),
         0,
         0,
         {{{today, 4}, {7}, {0, 0, 0}, {}}, {{today, 5}, {8}, {0, 0, 0}, {}}}},
    };
}

TEST_F(EventHandlers, GiveWhatWasWonAndNoteIt) {
    for (const Action& action : Actions()) {
        SCOPED_TRACE(action.name);
        const EventApiData& record = Begin(action, action.before);
        EXPECT_TRUE(action.send());
        EXPECT_EQ(record.data, action.after);
        EXPECT_EQ(record.last, action.lastAfter);
        EXPECT_EQ(Prizes(), action.prizes);
        EXPECT_TRUE(state.HasChanged());
        const auto& logs = CachingManager::LogsCache().commons;
        ASSERT_EQ(logs.size(), action.prizes > 0 ? 1u : 0u);
        if (!logs.empty()) EXPECT_EQ(logs.front().val1, kEvent);
    }
    EXPECT_EQ(shown, 4 * 3);  // the windows of the others show it themselves
}

TEST_F(EventHandlers, RefuseWhatCannotBePaidOrTaken) {
    const auto expectRefusal = [this](const EventApiData& record, const std::function<bool()>& send) {
        const EventApiData before = record;
        EXPECT_FALSE(send());
        EXPECT_EQ(record, before);
        EXPECT_EQ(Prizes() + shown, 0);
        EXPECT_FALSE(state.HasChanged());
    };
    for (const Action& action : Actions()) {
        SCOPED_TRACE(action.name);
        for (const Rows& rows : action.refused) expectRefusal(Begin(action, rows), action.send);
    }
    const Action waffle{.event = "WAFFLE"}, shift{.event = "NIGHTSHIFT", .last = 10002};
    expectRefusal(Begin(waffle, {{0}, {25}, {4}, {}}),
                  Sending<EventWaffleGachaMsg>([](auto& m) { m.table.index = 404; }));
    struct Quest {
        int day, index;
    };
    for (const Quest& quest : {Quest{10001, 0}, {10002, -1}, {10002, 1}, {10002, 2}}) {
        expectRefusal(Begin(shift, {{time.DayExprieLong(), 0}, {}, {9, 9, 9}, {}}),
                      Sending<EventNightShiftQuestRewardMsg>([&](auto& m) {
                          m.index = quest.index;
                          m.table = {.index = quest.day,
                                     .target = {1, 2},
                                     .require = {1, 1},
                                     .rewardId = {kPrize, kPrize},
                                     .rewardCount = {3}};
                      }));
    }
}

// What was drawn just before the end is given; what can be refused is.
TEST_F(EventHandlers, LeaveTheRecordOfAnEndedEvent) {
    for (const Action& action : Actions()) {
        SCOPED_TRACE(action.name);
        const EventApiData& record = Begin(action, action.before);
        CachingManager::SetEventMasterData({});
        EXPECT_EQ(action.send(), action.refused.empty());
        EXPECT_EQ(record.data, action.before);
        EXPECT_EQ(Prizes(), action.refused.empty() ? action.prizes : 0);
    }
}

// Rows or cells are missing: nothing breaks, and a reward still isn't given again and again.
TEST_F(EventHandlers, EndureShortRecords) {
    for (const Action& action : Actions()) {
        SCOPED_TRACE(action.name);
        for (std::size_t rows = 0; rows < action.before.size(); ++rows) {
            Rows fewer = action.before, emptied = action.before;
            fewer.resize(rows);
            emptied[rows].clear();
            for (const Rows& damaged : {fewer, emptied}) {
                Begin(action, damaged);
                action.send();
                action.send();
                EXPECT_EQ(action.send(), action.refused.empty());
            }
        }
    }
}

}  // namespace
}  // namespace game
