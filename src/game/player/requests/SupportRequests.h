#pragma once

#include <string>

#include "game/net/WebManager.h"

// Messages to our support.

namespace game {

void RequestCustomerSatisfactionSend(int type, const std::string& content, std::string email,
                                     WebManager::OnAnswer onAnswer);
void RequestCustomerSatisfactionGuestSend(int type, const std::string& content, std::string email,
                                          WebManager::OnAnswer onAnswer);  // without an account

}  // namespace game
