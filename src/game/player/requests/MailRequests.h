#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/net/WebManager.h"
#include "game/net/records/FriendRecords.h"

namespace game {

void RequestMailList(WebManager::OnAnswer onAnswer);  // the mailbox is in the player's state then

// The player has what was in the letters when he hears the answer: RSMailOpenPacketBody names it. Not
// answered without letters, or without a server's clock.
void RequestMailOpen(const std::vector<Mail>& mails, WebManager::OnAnswer onAnswer);
bool IsMailOpening(std::int64_t id);  // the answer may still come

void RequestCouponUse(std::string couponID, WebManager::OnAnswer onAnswer);

}  // namespace game
