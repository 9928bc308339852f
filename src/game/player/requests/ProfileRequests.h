#pragma once

#include <string>
#include <string_view>

#include "game/net/WebManager.h"

// What belongs to the player's account.

namespace game {

// Costs gold, unless IsUserNameChangeFree.
void RequestUserNameChange(std::string nickName, WebManager::OnAnswer onAnswer);
bool IsUserNameChangeFree(const std::string& nickName);
void RequestUserTimeZone(std::string_view timezone, WebManager::OnAnswer onAnswer);
void RequestPushAgree(bool push, bool night, WebManager::OnAnswer onAnswer);

}  // namespace game
