#pragma once

#include <string>

namespace game {

// What the law of the player's country asks for.
class AccountTerms {
  public:
    static std::string GetCountryCode();  // the device's, such as "kr"; "en" if it doesn't say
    static bool MustAgreedPush();         // he must have agreed to notices, and to those at night
};

}  // namespace game
