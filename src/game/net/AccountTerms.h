#pragma once

#include <string>

namespace game {

// What the law of the player's country asks for.
class AccountTerms {
  public:
    static std::string GetCountryCode();  // the device's, such as "kr"; "en" if it doesn't say
    static bool MustAgreedPush();         // he must have agreed to notices, and to those at night
    static bool MustAgreedTerms();        // he must have agreed to the terms before he plays

    static bool HasAgreedTerms();
    static void SetAgreedTerms(bool isAgree);
    static void OnTermsOfService();  // asks him, if he must still agree
};

}  // namespace game
