#pragma once

#include "game/net/WebManager.h"

namespace game {

void RequestMailList(WebManager::OnAnswer onAnswer);  // the mailbox is in the player's state then

}  // namespace game
