#pragma once

#include <string>
#include <string_view>

namespace server {

// 128 random bits as text: whoever knows one is the player, or speaks for his phone.
std::string DrawSecret();

// Takes as long for a wrong text as for the right one.
bool AreEqualSecrets(std::string_view a, std::string_view b);

}  // namespace server
