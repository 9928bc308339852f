#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/core/MessagePack.h"
#include "game/net/records/CachePackets.h"
#include "game/player/GameLogFile.h"
#include "game/player/GamePlayFile.h"

namespace {

using engine::MessagePackForm;
using game::CollectData;
using game::EventApiData;
using game::GamePlayFile;
using Json = nlohmann::ordered_json;

std::vector<std::string> KeysOf(const Json& object) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : object.items()) keys.push_back(key);
    return keys;
}

TEST(GameFiles, HaveTheirWrittenForm) {
    GamePlayFile file;
    file.syncId = 1'700'000'000;
    file.SetDirty(true);
    file.stageCache.final = 10'003;
    file.inventoryCache.items.Set(950'702, {.itemId = 950'702, .quantity = 3});

    const Json root = Json::from_msgpack(engine::WriteMessagePack(file, MessagePackForm::File));
    EXPECT_EQ(KeysOf(root), (std::vector<std::string>{"_type", "syncId", "userKey", "userCache", "eventCache",
                                                      "questCache", "stageCache", "inventoryCache",
                                                      "adrewardCache", "IsDirty", "playGameInfoCache",
                                                      "mailCache", "friendCache", "friendRecommendCache"}));
    EXPECT_EQ(root["_type"], "GameLogic.GamePlayFile, Figwick");
    EXPECT_EQ(root["stageCache"]["_type"], "GameLogic.Define.StageCache, Figwick");
    EXPECT_EQ(KeysOf(root["stageCache"]),
              (std::vector<std::string>{"_type", "time", "sig", "final", "rewardedStage", "challenge",
                                        "challengeInfo"}));
    EXPECT_EQ(root["inventoryCache"]["items"]["950702"],
              (Json{{"_type", "GameLogic.Network.ItemApiData, Figwick"},
                    {"itemId", 950'702},
                    {"quantity", 3},
                    {"expire", 0},
                    {"created", 0}}));

    GamePlayFile read;
    ASSERT_EQ(engine::ReadMessagePack(engine::WriteMessagePack(file, MessagePackForm::File), read).text, "");
    EXPECT_TRUE(engine::AreRecordsEqual(file, read));
}

TEST(PlayerRows, AreComparedByWhatTheServerMustHear) {
    game::PurchaseApiData known{.productId = 7, .count = 1},
        bought{.productId = 7, .count = 2, .isCach = true};
    EXPECT_TRUE(known.Equals(bought));
    EXPECT_FALSE(bought.Equals(known));

    game::UserTabData user{.avatar = 3}, other{.avatar = 3, .friendCnt = 9, .name = "Ann"};
    EXPECT_TRUE(user.Equals(other));
    other.tutorials = "3,5";
    EXPECT_FALSE(user.Equals(other));

    const EventApiData event{.name = "BINGO", .eventId = 1, .data = {{1, 2}, {3}}};
    EXPECT_TRUE(event.Equals({.name = "", .eventId = 1, .data = {{1, 2}, {3}}}));
    EXPECT_FALSE(event.Equals({.name = "BINGO", .eventId = 1, .data = {{1, 2}, {3, 0}}}));

    EXPECT_EQ((CollectData{.collect = {0, 0, 1}}.GetCollectText()), "001");
    EXPECT_EQ((CollectData{.collect = {0, 0, 1}, .isComplete = true}.GetCollectText()), "c");
    EXPECT_TRUE((CollectData{.collect = {1}, .isComplete = true}.Equals({.isComplete = true})));
}

TEST(GameFiles, AreMadeFromADownload) {
    game::RSCacheDownloadAllPacket answer;
    answer.star = {.star = 4, .finalStage = 10'020, .rewardedStage = 10'010};
    answer.item.items = {{.itemId = 11, .quantity = 2}};
    answer.collect.collects = {{.groupId = 100, .goodsId = 102, .collect = "101"},
                               {.groupId = 200, .goodsId = 205, .collect = "c"}};
    answer.collect.rewarded = {200, 200};
    answer.attend.battlePass = {std::nullopt, std::vector<int>{1, 2}};

    GamePlayFile current;
    current.friendCache.friends.push_back({.friendKey = 5});
    current.mailCache.mails.push_back({.id = 6});
    const GamePlayFile file(77, answer, current);

    EXPECT_EQ(file.syncId, 77);
    EXPECT_EQ(file.stageCache.final, 10'020);
    EXPECT_EQ(file.stageCache.rewardedStage, 10'010);
    EXPECT_EQ(game::GameTableFile(77, answer).stageCache.final, 0);
    EXPECT_EQ(file.inventoryCache.items.Get(11).quantity, 2);
    EXPECT_EQ(file.inventoryCache.collects.Get(100).collect, (std::vector<std::uint8_t>{1, 0, 1}));
    EXPECT_TRUE(file.inventoryCache.collects.Get(200).isComplete);
    EXPECT_EQ(file.inventoryCache.collectRewarded, std::vector<int>{200});
    EXPECT_EQ(file.userCache.attend.free, std::vector<int>{});
    EXPECT_EQ(file.userCache.attend.paid, (std::vector<int>{1, 2}));
    EXPECT_EQ(file.friendCache.friends.size(), 1u);
    EXPECT_TRUE(file.mailCache.mails.empty());
}

}  // namespace
