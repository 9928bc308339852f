#include <cstdlib>
#include <optional>

#include "engine/platform/ScriptedHttp.h"
#include "game/net/GameAccountManager.h"
#include "game/net/records/AccountPackets.h"
#include "game/net/records/CachePackets.h"
#include "game/net/records/MailPackets.h"
#include "game/net/records/ShopPackets.h"
#include "game/online/WebClient.h"
#include "game/player/CacheFiles.h"
#include "game/player/Goods.h"
#include "game/player/Mails.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Stages.h"
#include "game/player/requests/CacheRequests.h"
#include "game/player/requests/ChallengeRequests.h"
#include "game/player/requests/FriendRequests.h"
#include "game/player/requests/MailRequests.h"
#include "game/player/requests/ProfileRequests.h"
#include "game/player/requests/ShopRequests.h"
#include "game/player/requests/SupportRequests.h"
#include "game/services/TimeManager.h"
#include "game/ui/GameWindows.h"
#include "server/GameServer.h"
#include "server/Shop.h"

// The game's client and its server, one with the other, with nothing between them but bytes.

namespace game {
namespace {

struct TownRoad : GameWindows {
    TownRoad() {
        setenv("FIGWICK_PHRASE", "fig&wick9", 1);
        runtime.clock.SetUtcMilliseconds(1'790'000'000'000);
        runtime.application.version = "1.0.0";
        server = server::GameServer::Open(
            {.clock = [this] { return runtime.clock.UtcMilliseconds(); }, .phrase = "fig&wick9"});
        http.answer = [this](const engine::HttpRequest& request) {
            const std::size_t from = request.url.find("/v1/") + 4;
            const std::string path = request.url.substr(from, request.url.find('?') - from);
            return engine::HttpAnswer{.status = 200, .body = server->Answer(path, request.body)};
        };
        web.SetDomain("https://game.example");
    }
    ~TownRoad() override { unsetenv("FIGWICK_PHRASE"); }

    // Asks, and waits for the answer as the player does.
    template <class Request>
    RSCallBackData Ask(Request request) {
        std::optional<RSCallBackData> answer;
        request([&answer](const RSCallBackData& data) { answer = data; });
        CacheFiles::Get().Finish();  // some are sent only then
        runtime.RunFor(1);
        EXPECT_TRUE(answer);
        return answer.value_or(RSCallBackData());
    }
    void SignIn() {
        const RQLoginPacket packet{
            .loginType = 1, .udid = "phone", .timeZone = "Asia/Seoul", .version = "1.0.0"};
        const RSCallBackData data = Ask([&](WebManager::OnAnswer onAnswer) {
            web.Send<RSLoginPacketBody>(WebAPI::ACCOUNT_LOGIN, packet, std::move(onAnswer));
        });
        const auto* login = data.GetBody<RSLoginPacketBody>();
        ASSERT_TRUE(login);
        GameAccountManager::Instance().SetAccount(login->userKey);
        GameAccountManager::Instance().SetSession(login->sessionId);
        TimeManager::Instance()->SetRealServerTime(login->time);
    }

    PlayerAnswers answers;
    engine::ScriptedHttp http{runtime};
    WebClient web{runtime};
    std::unique_ptr<server::GameServer> server;
};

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
        const bool isGold = row->itemId == static_cast<int>(GoodsType::Gold);
        if (isGold && row->moneyType == static_cast<int>(GoodsType::Cash) && row->onSale == 1)
            product = index;
    }
    const std::int64_t user = GameAccountManager::Instance().GetUserKey(),
                       before = CachingManager::GetGoldCount();
    const server::StoreOrder order = server->Order("phone", user, product);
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
