#pragma once

#include "game/net/AuthUserInfo.h"
#include "game/net/WebManager.h"

namespace game {

void RequestLogin(const AuthUserInfo& userAuth, WebManager::OnAnswer onAnswer);  // RSLoginPacketBody

}  // namespace game
