#pragma once

#include <string>
#include <string_view>

namespace server {

// 128 random bits as text: anyone who knows them can act as the player, or as the player's phone.
std::string DrawSecret();

// Takes as long for a wrong text as for the right one.
bool AreEqualSecrets(std::string_view a, std::string_view b);

}  // namespace server
