#pragma once

#include "game/net/WebManager.h"

namespace game {

void RequestShopCheck(int productId, WebManager::OnAnswer onAnswer);  // may it be bought in the store?

}  // namespace game
