#pragma once

#include "game/net/WebManager.h"

namespace game {

void RequestFriendAll(WebManager::OnAnswer onAnswer);  // the lists are in the player's state then

}  // namespace game
