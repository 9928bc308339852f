#include "game/player/requests/FriendRequests.h"

#include <algorithm>
#include <utility>

#include "game/flow/UIEvent.h"
#include "game/net/records/FriendPackets.h"
#include "game/net/records/ResponseError.h"
#include "game/player/FriendManager.h"
#include "game/player/Friends.h"
#include "game/player/Goods.h"
#include "game/player/requests/Sync.h"
#include "game/player/requests/TakeOver.h"
#include "game/services/analytics/LogManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"

namespace game {
namespace {

FriendManager& Friends() {
    return FriendManager::Instance();
}

void SetFriendLists(const RSFriendAllPacketBody& lists) {
    const bool isFirst = !Friends().mIsRecvFirstInfo;
    FriendCache cache;
    cache.friends = lists.friends;
    cache.requests = lists.requests;
    cache.receives = lists.receives;
    CachingManager::SetFriendCache(cache, lists.hsRefresh, lists.hsCnt, lists.snsFriendRwd);
    if (isFirst) Friends().MarkNew(CachingManager::GetUserFriendTime());
    Friends().FriendAllDataWrapping();
}

}  // namespace

void RequestFriendAll(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSFriendAllPacketBody>(
        WebAPI::FRIEND_ALL, PacketBody(),
        TakeOver(
            [](const RSCallBackData& data) {
                if (const auto* lists = data.GetBody<RSFriendAllPacketBody>()) SetFriendLists(*lists);
                Friends().mIsRecvFirstInfo = true;
            },
            std::move(onAnswer)));
}

void RequestFriendRecommend(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSFriendRecommendPacketBody>(
        WebAPI::FRIEND_RECOMMEND, PacketBody(),
        TakeOver(
            [](const RSCallBackData& data) {
                const auto* list = data.GetBody<RSFriendRecommendPacketBody>();
                if (!list) return;
                FriendRecommendCache cache;
                cache.recommends = list->friends;
                CachingManager::SetFriendRecommendCache(cache);
                Friends().RandomRecommends();
            },
            std::move(onAnswer)));
}

void RequestFriendFind(std::string nickName, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSFriendFindPacketBody>(
        WebAPI::FRIEND_FIND, RQFriendFindPacketBody{.name = std::move(nickName)}, std::move(onAnswer));
}

// --- Making friends, and losing them

void RequestFriendRequest(std::int64_t friendKey, std::int64_t facebookId, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send(WebAPI::FRIEND_REQUEST,
                           RQBFriendHeartSendPacketody{.friendKey = friendKey, .facebook = facebookId},
                           TakeOver(
                               [friendKey, facebookId](const RSCallBackData&) {
                                   if (friendKey != 0) Friends().SetRequestedFriend(friendKey);
                                   if (facebookId != 0) Friends().SetRequestedFacebookFriend(facebookId);
                               },
                               std::move(onAnswer)));
}

void RequestFriendApprove(std::int64_t friendKey, bool isApprove, WebManager::OnAnswer onAnswer) {
    const FriendData* asking = Friends().GetInvite(friendKey);
    if (!asking) return onAnswer({.code = ResponseError::NO_FRIEND_REQUEST});
    WebManager::Get().Send(WebAPI::FRIEND_APPROVE,
                           RQBFriendApprovePacketBody{.friendKey = friendKey, .approve = isApprove},
                           TakeOver(
                               [asking = *asking, isApprove](const RSCallBackData&) {
                                   if (isApprove) Friends().SetAddFriend(asking);
                                   Friends().SetRemoveInviteFriend(asking.friendKey);
                                   CachingManager::SetFriendCount();
                               },
                               std::move(onAnswer)));
}

void RequestFriendDelete(std::vector<std::int64_t> friendKeys, WebManager::OnAnswer onAnswer) {
    const RQBFriendDeletePacketBody request{.friends = std::move(friendKeys)};
    WebManager::Get().Send(WebAPI::FRIEND_DELETE, request,
                           TakeOver(
                               [keys = request.friends](const RSCallBackData&) {
                                   Friends().SetDeleteFriend(keys);
                                   CachingManager::SetFriendCount();
                               },
                               std::move(onAnswer)));
}

// --- Hearts

void RequestFriendHeartSend(std::int64_t friendKey, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSBFriendHeartSendPacketody>(WebAPI::FRIEND_HEART_SEND,
                                                        RQBFriendHeartSendPacketody{.friendKey = friendKey},
                                                        TakeOver(
                                                            [friendKey](const RSCallBackData&) {
                                                                CachingManager::AddHeartSendCount();
                                                                if (friendKey == 0)
                                                                    return Friends().SetSendedAllHeart();
                                                                Friends().SetHeartSend(friendKey);
                                                                LogManager::Send("HeartSend", {{"Send", 1}});
                                                            },
                                                            std::move(onAnswer)));
}

static WebRequest PackHeart(std::int64_t friendKey) {
    HeartTabData heart = CachingManager::GetCopyHeartData();
    heart.heart = std::min(heart.heart + 1, GameTableManager::ContentsConf()->heartMax);
    return WebManager::Pack(WebAPI::FRIEND_HEART_RECEIVE,
                            RQBFriendHeartSendPacketody{.friendKey = friendKey, .heart = heart});
}

static void OnHeartReceived(std::int64_t friendKey) {
    Friends().SetClaimedHeart(friendKey);
    CachingManager::AddItem(static_cast<int>(GoodsType::Heart), 1);
    CachingManager::DirtyCaching();
    LogManager::Send("HeartGet", {{"Friend", 1}});
    UIEvent::Invoke<EventGoodsChange>();
    UIEvent::Invoke<EventFriendBadge>();
}

void RequestFriendHeartReceive(std::int64_t friendKey, WebManager::OnAnswer onAnswer) {
    CachingManager::AskForGoods([friendKey] { return PackHeart(friendKey); },
                                [friendKey](const RSCallBackData&) { OnHeartReceived(friendKey); },
                                std::move(onAnswer));
}

}  // namespace game
