#pragma once

#include "game/net/WebManager.h"

// The league's ranking; it is in the player's state then.

namespace game {

void RequestChallengeLobby(WebManager::OnAnswer onAnswer);
void RequestChallengeMyRank(WebManager::OnAnswer onAnswer);  // those around him

}  // namespace game
