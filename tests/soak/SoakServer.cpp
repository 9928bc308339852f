#include "soak/SoakServer.h"

#include <gtest/gtest.h>

#include <utility>

#include "game/net/records/AccountPackets.h"
#include "game/net/records/Envelope.h"
#include "game/net/records/ResponseError.h"
#include "game/net/records/ShopPackets.h"
#include "game/net/records/WebAPI.h"
#include "server/Times.h"

namespace game {
namespace {

template <class Body>
Body Read(std::string_view packet) {
    Body body;
    EXPECT_EQ(engine::ReadMessagePack(packet, body).text, "");
    return body;
}

Belongings OwnedThere(const RSCacheDownloadAllPacket& state) {
    Belongings owned{
        .gold = state.gold.gold % kGiven, .pieces = state.star.star, .stage = state.star.finalStage};
    if (state.item.items) {
        for (const ItemApiData& item : *state.item.items) {
            if (item.itemId == kCandy) owned.candies = item.quantity;
        }
    }
    if (state.collect.rewarded) owned.rewards = state.collect.rewarded->size();
    return owned;
}

// Returns an error, something unreadable or nothing in place of an answer.
engine::HttpAnswer Spoil(std::string answer, engine::Random& chance) {
    switch (chance.Range(0, 5)) {
        case 0: return {.status = 503};
        case 1: return {.status = 200};
        case 2: return {.status = 200, .body = "<p>Sign in to this network</p>"};
        case 3: return {.status = 200, .body = answer.substr(0, answer.size() / 2)};
        default: return {};
    }
}

}  // namespace

engine::HttpAnswer SoakServer::Answer(const engine::HttpRequest& request, engine::Random& chance) {
    const std::size_t begin = request.url.find("/v1/") + 4;
    const std::string path = request.url.substr(begin, request.url.find('?') - begin);
    if (chance.Range(0, 100) < losses) {
        if (chance.Range(0, 4) > 0) return {};
        return {.status = 200, .body = WritePacket(RSPacketBase{.code = ResponseError::SYSTEM_ERROR})};
    }
    std::string answer = Serve(path, request.body);
    if (chance.Range(0, 100) < losses) return Spoil(std::move(answer), chance);
    return {.status = 200, .body = std::move(answer)};
}

std::string SoakServer::Serve(std::string_view path, const std::string& packet) {
    std::string answer = mServer->Answer(path, packet);
    RSPacketBase head = Read<RSPacketBase>(answer);
    if (head.code != ResponseError::NONE || !IsHis(path, packet, answer)) return answer;
    NoteGoods(path, answer);
    NoteState(path, packet);
    if (path == WebAPI::ACCOUNT_LOGIN && holder != caller) holder = nullptr;
    if (!renewsStamps) return answer;
    head.syncId = std::to_string(head.Stamp() * 1000 + mChanges);
    return WritePacket(head, BodyOf(answer));
}

bool SoakServer::IsHis(std::string_view path, const std::string& packet, const std::string& answer) {
    if (path != WebAPI::ACCOUNT_LOGIN) return Read<PacketBase>(packet).userKey == user;
    const std::int64_t speaker = Read<RSLoginPacketBody>(BodyOf(answer)).userKey;
    if (user == 0) user = speaker;
    return speaker == user;
}

// Whatever has changed it, the server's state must be one that the player was in.
void SoakServer::NoteState(std::string_view path, const std::string& packet) {
    const bool isUpload = path.starts_with("api/table/set");
    if (!isUpload && path != WebAPI::MAIL_OPEN && path != WebAPI::USER_NAME_CHANGE &&
        path != WebAPI::FRIEND_HEART_RECEIVE && path != WebAPI::GAME_CACHE_LOGS_UPLOAD)
        return;
    ++mChanges;
    mHasStart &= path != WebAPI::GAME_CACHE_UPLOAD_ALL;
    if (isUpload) holder = caller;
    const std::string all =
        mServer->Answer(WebAPI::GAME_CACHE_DOWN_ALL, WritePacket(Read<PacketBase>(packet), "\x80"));
    const auto state = Read<RSCacheDownloadAllPacket>(BodyOf(all));
    if (deed == 0 && !isUpload) return;  // the state of a new account
    deed = state.heart.offExp;
    EXPECT_TRUE(mChronicle.Agrees(deed, OwnedThere(state))) << "the server has a mixture since " << path;
    const std::int64_t season = server::SeasonAt(now / 1000);
    if (state.challenge && state.challenge->season == season) seasons.insert(season);
}

void SoakServer::NoteGoods(std::string_view path, const std::string& answer) {
    if (path.starts_with("api/mail/")) {
        for (const Mail& mail : Read<RSMailListPacketBody>(BodyOf(answer)).mails) letters[mail.id] = mail;
    } else if (path == WebAPI::SHOP_BUY) {
        const Mail mail = Read<RSShopBuyPacketBody>(BodyOf(answer)).mail;
        letters[mail.id] = mail;
    } else if (path == WebAPI::COUPON_USE) {
        for (const RewardItem& item : Read<RSCouponUsePacketBody>(BodyOf(answer)).received) {
            if (item.byMail == 0) mGloves = item.quantity;
        }
    } else if (path == WebAPI::FRIEND_HEART_RECEIVE) {
        ++mHearts;
    } else if (path == WebAPI::USER_NAME_CHANGE) {
        mNames = Read<RSUserNameChangePacketBody>(BodyOf(answer)).nameCnt;
    }
}

std::map<int, std::int64_t> SoakServer::Given() const {
    constexpr std::int64_t kNamePrice = 500;
    std::map<int, std::int64_t> given{{kGlove, mGloves}, {kHeart, mHearts}};
    if (mHasStart) {
        given[kGold] += 1000;
        given[kHeart] += 10;
        given[kGlove] += 1;
    }
    if (mNames > 1) given[kGold] -= (mNames - 1) * kNamePrice;
    for (const auto& [id, mail] : letters) given[mail.itemId] += mail.quantity;
    return given;
}

}  // namespace game
