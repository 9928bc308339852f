#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

// The proof with which another service vouches for a player. Ours are stand-ins, and sign with the phrase
// that our server knows; without a phrase there is no proof.
std::string WriteIdentityProof(std::string_view phrase, std::int16_t loginType, std::string_view uid);

}  // namespace game
