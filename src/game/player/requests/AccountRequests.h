#pragma once

#include "game/net/AuthUserInfo.h"
#include "game/net/WebManager.h"

namespace game {

void RequestLogin(const AuthUserInfo& userAuth, WebManager::OnAnswer onAnswer);  // RSLoginPacketBody
// Which account that identity belongs to, if there is one.
void RequestAccountFind(const AuthUserInfo& user, WebManager::OnAnswer onAnswer);  // RSFindLoginPacketBody
// The signed-in account shall be found by that identity, too.
void RequestAccountLink(const AuthUserInfo& user, WebManager::OnAnswer onAnswer);  // RSAccountLinkPacketBody

}  // namespace game
