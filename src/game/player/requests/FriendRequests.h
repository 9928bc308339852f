#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/net/WebManager.h"

// Friends are known by their keys. Whoever asks finds in FriendManager what has become of it.

namespace game {

void RequestFriendAll(WebManager::OnAnswer onAnswer);  // the lists are in the player's state then
void RequestFriendRecommend(WebManager::OnAnswer onAnswer);
// RSFriendFindPacketBody, whatever the code; nothing is kept.
void RequestFriendFind(std::string nickName, WebManager::OnAnswer onAnswer);

// One of the two is 0: a player is asked by his key, or by his id at a service elsewhere.
void RequestFriendRequest(std::int64_t friendKey, std::int64_t facebookId, WebManager::OnAnswer onAnswer);
void RequestFriendApprove(std::int64_t friendKey, bool isApprove, WebManager::OnAnswer onAnswer);
void RequestFriendDelete(std::vector<std::int64_t> friendKeys, WebManager::OnAnswer onAnswer);

void RequestFriendHeartSend(std::int64_t friendKey, WebManager::OnAnswer onAnswer);  // 0: to all
void RequestFriendHeartReceive(std::int64_t friendKey, WebManager::OnAnswer onAnswer);

}  // namespace game
