#include "game/net/AccountTerms.h"

#include "engine/core/Text.h"
#include "engine/platform/DeviceInfo.h"

namespace game {

std::string AccountTerms::GetCountryCode() {
    return engine::ToLower(engine::DeviceInfo::Read().country);
}

bool AccountTerms::MustAgreedPush() {
    return GetCountryCode() == "kr";
}

}  // namespace game
