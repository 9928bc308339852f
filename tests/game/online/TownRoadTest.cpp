#include "game/net/records/MailPackets.h"
#include "game/net/records/ShopPackets.h"
#include "game/online/TownRoad.h"
#include "game/player/Goods.h"
#include "game/player/Mails.h"
#include "game/player/Stages.h"
#include "game/player/requests/CacheRequests.h"
#include "game/player/requests/ChallengeRequests.h"
#include "game/player/requests/FriendRequests.h"
#include "game/player/requests/MailRequests.h"
#include "game/player/requests/ProfileRequests.h"
#include "game/player/requests/ShopRequests.h"
#include "game/player/requests/SupportRequests.h"
#include "game/tables/ItemTables.h"
#include "server/Shop.h"

namespace game {
namespace {

TEST_F(TownRoad, EveryQuestionIsAnswered) {
    SignIn();
    const std::pair<const char*, std::function<void(WebManager::OnAnswer)>> questions[]{
        {"state", [](auto onAnswer) { RequestCacheDownloadAll(std::move(onAnswer)); }},
        {"changes", [](auto onAnswer) { RequestCacheChangeUpload({}, std::move(onAnswer)); }},
        {"logs", [](auto onAnswer) { RequestLogsUpload({}, std::move(onAnswer)); }},
        {"letters", [](auto onAnswer) { RequestMailList(std::move(onAnswer)); }},
        {"friends", [](auto onAnswer) { RequestFriendAll(std::move(onAnswer)); }},
        {"league", [](auto onAnswer) { RequestChallengeLobby(std::move(onAnswer)); }},
        {"neighbours", [](auto onAnswer) { RequestChallengeMyRank(std::move(onAnswer)); }},
        {"name", [](auto onAnswer) { RequestUserNameChange("Biscuit", std::move(onAnswer)); }},
        {"zone", [](auto onAnswer) { RequestUserTimeZone("Europe/Berlin", std::move(onAnswer)); }},
        {"consent", [](auto onAnswer) { RequestPushAgree(true, false, std::move(onAnswer)); }},
        {"coupon", [](auto onAnswer) { RequestCouponUse("WELCOME", std::move(onAnswer)); }},
        {"support",
         [](auto onAnswer) {
             RequestCustomerSatisfactionSend(1, "Hello", "ann@farm.example", std::move(onAnswer));
         }},
        {"guest",
         [](auto onAnswer) {
             RequestCustomerSatisfactionGuestSend(1, "Hello", "ann@farm.example", std::move(onAnswer));
         }},
    };
    for (const auto& [name, question] : questions) {
        const RSCallBackData data = Ask(question);
        EXPECT_TRUE(data.success) << name << ": " << data.code;
    }
    EXPECT_FALSE(CachingManager::GetMailList().empty());
    EXPECT_FALSE(CachingManager::GetRankingList().empty());
}

TEST_F(TownRoad, WhatIsBoughtComesByLetter) {
    SignIn();
    int product = 0;
    for (const auto& [index, row] : GameTableManager::RowsOf<ShopTable>()) {
        const bool isGold = row->itemId == Goods::kGold;
        if (isGold && row->moneyType == Goods::kCash && row->onSale == 1) product = index;
    }
    const std::int64_t user = GameAccountManager::Instance().GetUserKey(),
                       before = CachingManager::GetGoldCount();
    const server::StoreOrder order = town.server->Order("phone", user, product);
    const StorePurchase purchase{
        .productId = product, .receipt = order.token, .transactionId = order.orderId};
    const RSCallBackData data = Ask([&](auto onAnswer) { RequestShopBuy(purchase, std::move(onAnswer)); });
    ASSERT_TRUE(data.success) << data.code;
    const Mail letter = data.GetBody<RSShopBuyPacketBody>()->mail;

    EXPECT_TRUE(Ask([&](auto onAnswer) { RequestMailOpen({letter}, std::move(onAnswer)); }).success);
    EXPECT_EQ(CachingManager::GetGoldCount(), before + letter.quantity);
}

}  // namespace
}  // namespace game
