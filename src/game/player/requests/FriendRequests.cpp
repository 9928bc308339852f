#include "game/player/requests/FriendRequests.h"

#include <utility>

#include "game/net/records/FriendPackets.h"
#include "game/player/Friends.h"
#include "game/player/requests/TakeOver.h"

namespace game {

void RequestFriendAll(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSFriendAllPacketBody>(
        WebAPI::FRIEND_ALL, PacketBody(),
        TakeOver(
            [](const RSCallBackData& data) {
                const auto* lists = data.GetBody<RSFriendAllPacketBody>();
                if (!lists) return;
                FriendCache cache;
                cache.friends = lists->friends;
                cache.requests = lists->requests;
                cache.receives = lists->receives;
                CachingManager::SetFriendCache(cache, lists->hsRefresh, lists->hsCnt, lists->snsFriendRwd);
            },
            std::move(onAnswer)));
}

}  // namespace game
