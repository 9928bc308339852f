#pragma once

#include <cstdint>

namespace game {
struct FriendCache;
struct FriendRecommendCache;
}  // namespace game

// Takes over the friends that the server sends, whom FriendManager then lists; and the hearts sent to them
// today.
namespace game::CachingManager {

void SetFriendCache(const FriendCache& friendCache, std::int64_t hsRefresh, int hsCnt,
                    std::int64_t snsFriendRwd);
void SetFriendRecommendCache(const FriendRecommendCache& friendRecommendCache);
void SetFriendCount();
std::int64_t GetUserFriendTime();  // when the player had last seen all that was new
void SetUserFriendTime();          // he has now

void AddHeartSendCount();
int GetHeartSendCount();
void CheckFriendHeartRefresh();  // a new day: hearts can be sent again

}  // namespace game::CachingManager
