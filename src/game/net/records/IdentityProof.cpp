#include "game/net/records/IdentityProof.h"

#include "engine/core/Format.h"
#include "game/net/records/Envelope.h"

namespace game {

std::string WriteIdentityProof(std::string_view phrase, std::int16_t loginType, std::string_view uid) {
    if (phrase.empty()) return {};
    return GetHmacSHA256(phrase, engine::Format("voucher:{0}:{1}", loginType, uid));
}

}  // namespace game
