#include <random>

#include "Rounds.h"
#include "game/net/records/FriendPackets.h"
#include "game/net/records/ShopPackets.h"
#include "game/net/records/Vectors.h"
#include "server/ServerPhone.h"

namespace server {
namespace {

Code CodeOf(const std::string& answer) {
    game::RSPacketBase head;
    EXPECT_EQ(engine::ReadMessagePack(answer, head).text, "");
    return static_cast<Code>(head.code);
}

TEST(ServerVectors, AreUnderstoodAndAnsweredByteForByte) {
    for (const game::Vector& vector : game::ReadVectors()) {
        SCOPED_TRACE(vector.name);
        if (vector.isRequest) {
            TestServer server({.appVersion = "1.2.3"});
            const bool isSignedIn = vector.record.value("userKey", 0) != 0;
            EXPECT_EQ(CodeOf(server.server->Answer(vector.path, vector.bytes)),
                      isSignedIn ? Code::SESSION_WRONG : Code::NONE);
        } else if (!vector.record.is_null() && vector.record.at("body").empty()) {
            const std::string body =
                vector.record.at("body").is_null() ? "" : game::WriteBody(game::PacketBody());
            EXPECT_EQ(WritePacket(game::RSPacketBase{.code = vector.record.at("code"),
                                                     .syncId = vector.record.at("syncId")},
                                  body),
                      vector.bytes);
        }
    }
}

TEST(DamagedRequests, AreRefused) {
    TestServer server;
    const std::string deep(1 << 20, '\x91'), huge = "\xdf\xff\xff\xff\xff";
    for (const std::string& packet : {std::string(), deep, huge, std::string("<html>")}) {
        EXPECT_EQ(CodeOf(server.server->Answer(game::WebAPI::ACCOUNT_LOGIN, packet)), Code::SYSTEM_ERROR);
        EXPECT_EQ(CodeOf(server.server->Answer(game::WebAPI::MAIL_OPEN, packet)), Code::SYSTEM_ERROR);
    }
    EXPECT_EQ(CodeOf(server.server->Answer("api/secret", {})), Code::SYSTEM_ERROR);
}

// Whatever comes, there is an answer, and other players keep what they have.
TEST(DamagedRequests, HurtNobody) {
    TestServer server;
    ServerPhone phone(server, "phone"), bystander(server, "bystander");
    phone.SignIn();
    bystander.SignIn();
    const game::RSCacheDownloadAllPacket before = bystander.Load();

    const game::PacketBase head{.userKey = phone.account.userKey,
                                .version = std::string(game::kAppVersion),
                                .sessionId = phone.account.sessionId};
    const auto wrap = [&head](const auto& body) { return WritePacket(head, game::WriteBody(body)); };
    const std::pair<std::string_view, std::string> requests[]{
        {game::WebAPI::ACCOUNT_LOGIN, game::WriteBody(game::RQLoginPacket{.loginType = 1, .udid = "phone"})},
        {game::WebAPI::GAME_CACHE_UPLOAD_CHANGE,
         wrap(game::RQCacheChangeUploadPacket{
             .items = {{{.itemId = 201, .quantity = 3}}},
             .events = {{{.name = "WAKE", .eventId = 5, .data = {{1, 2}, {}}}}},
             .gold = game::GoldTabData{.gold = 7},
             .quest = game::QuestTabData{.quests = {{{.questId = 4}}}}})},
        {game::WebAPI::GAME_CACHE_UPLOAD_ALL, wrap(game::RQCacheUploadAllPacket())},
        {game::WebAPI::GAME_CACHE_LOGS_UPLOAD,
         wrap(game::RQLogsUploadPacket{.mailfailLogs = {{.mailId = 1}}})},
        {game::WebAPI::MAIL_OPEN,
         wrap(game::RQMailOpenPacketBody{.mails = {1}, .gold = game::GoldTabData{}})},
        {game::WebAPI::FRIEND_REQUEST, wrap(game::RQBFriendHeartSendPacketody{.friendKey = 3})},
        {game::WebAPI::SHOP_BUY, wrap(game::RQBShopBuyPacketBody())},
    };
    std::mt19937 random(1);
    const auto draw = [&random](std::size_t below) { return random() % below; };
    for (int round = Rounds(10'000); round > 0; --round) {
        auto [path, packet] = requests[draw(std::size(requests))];
        for (std::size_t changes = draw(4) + 1; changes > 0 && !packet.empty(); --changes) {
            const std::size_t at = draw(packet.size());
            switch (draw(3)) {
                case 0: packet[at] = static_cast<char>(random()); break;
                case 1: packet.erase(at, draw(20)); break;
                default: packet.insert(at, packet.substr(draw(packet.size()), draw(20)));
            }
        }
        CodeOf(server.server->Answer(path, packet));
    }
    EXPECT_EQ(bystander.Load(), before);
}

}  // namespace
}  // namespace server
