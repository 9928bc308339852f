#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/platform/Settings.h"
#include "game/foundation/LocalPrefs.h"
#include "game/services/ServiceHost.h"
#include "game/services/analytics/AnalyticsService.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

using Events = std::vector<RecordingAnalytics::Event>;

struct LogManagerTest : testing::Test, ServiceHost {
    LogManagerTest() {
        Host::Set(this);
        LogManager::Instance().Initialize();
    }
    ~LogManagerTest() override { Host::Set(nullptr); }
    bool IsProductionEnv() override { return isProduction; }

    engine::MemoryFiles disk;
    engine::Settings settings{disk};
    engine::Runtime runtime;
    RecordingAnalytics service;
    bool isProduction = true;
};

TEST_F(LogManagerTest, ParametersKeepTheirKindsAndOrder) {
    LogManager::Send("Stage", {{"Main", "10001"}, {"Count", 3}, {"Part", 0.25}});
    LogManager::Send("", {{"Main", 1}});
    const Events expected{{"Stage", {{"Main", "10001"}, {"Count", std::int64_t{3}}, {"Part", 0.25}}}};
    EXPECT_EQ(service.events, expected);
}

TEST_F(LogManagerTest, AStepIsSentOnceAndOnlyForNewPlayers) {
    LogManager::SendOnce("A00_Start");
    EXPECT_EQ(service.events, Events{});
    LocalPrefs::SetBoolFromKey("PREFS_NEW_USER", true);
    LogManager::SendOnce("A00_Start");
    LogManager::SendOnce("A00_Start");
    EXPECT_EQ(service.events, (Events{{"A00_Start", {}}}));

    isProduction = false;  // the step counts as sent all the same
    LogManager::SendOnce("A12_PushInit");
    isProduction = true;
    LogManager::SendOnce("A12_PushInit");
    EXPECT_EQ(service.events.size(), 1u);
}

TEST_F(LogManagerTest, OnlyHeartsAndGoldAreTold) {
    GameTableManager::AddRows<ItemTable>(std::vector<ItemTable>{
        {.invenType = 0, .index = 5}, {.index = 8}, {.index = 10}, {.invenType = 2, .index = 11}});
    for (const auto& [item, quantity] : {std::pair{5, 0}, {8, 10}, {11, 2}, {12, 2}, {5, 1}, {10, 30}}) {
        LogManager::RewardItemLogSend(item, quantity, "Event");
    }
    const Events expected{{"HeartGet", {{"Event", std::int64_t{1}}}},
                          {"GoldGet", {{"Event", std::int64_t{30}}}}};
    EXPECT_EQ(service.events, expected);
}

TEST_F(LogManagerTest, CountsAStage) {
    LogValue& value = LogManager::GetLogValue();
    value.StageLimitAdd(20);
    value.BuyLimitAdd(5);
    value.AdditionalLimitAdd(3);
    value.UseLimitAdd(27);
    EXPECT_EQ(value.GetLeftCount(), 1);

    value.SkillItemUse(8);
    EXPECT_EQ(value.GetSkillItemUseCntConvertString(), "0.0.0.0.0.0");  // no configuration yet
    ContentsConfiguration conf;
    conf.stagereadyitem = {1, 2, 3};
    conf.ingamestageitem = {7, 8, 9, 10};
    GameTableManager::SetConfiguration(MakeRow(conf));
    for (const int item : {2, 8, 8, 10, 11}) value.SkillItemUse(item);
    EXPECT_EQ(value.GetSkillItemUseCntConvertString(), "0.1.0.0.2.0");
}

}  // namespace
}  // namespace game
