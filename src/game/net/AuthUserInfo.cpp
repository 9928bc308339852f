#include "game/net/AuthUserInfo.h"

#include "game/foundation/LocalPrefs.h"

namespace game {
namespace {

constexpr std::string_view PREFS_STRING_AUTH_TYPE = "PREFS_STRING_AUTH_TYPE",
                           PREFS_STRING_AUTH_USER_ID = "PREFS_STRING_AUTH_USER_ID";

}  // namespace

AuthUserInfo AuthUserInfo::GetCache() {
    constexpr int kNone = static_cast<int>(LoginType::None);
    return {.authType = static_cast<LoginType>(LocalPrefs::GetIntFromKey(PREFS_STRING_AUTH_TYPE, kNone)),
            .userId = LocalPrefs::GetStringFromKey(PREFS_STRING_AUTH_USER_ID)};
}

void AuthUserInfo::SetCache() const {
    LocalPrefs::SetIntFromKey(PREFS_STRING_AUTH_TYPE, static_cast<int>(authType));
    LocalPrefs::SetStringFromKey(PREFS_STRING_AUTH_USER_ID, userId);
}

std::string_view GetAuthPlatformIconName(LoginType type) {
    switch (type) {
        case LoginType::Facebook: return "icon-friends";
        case LoginType::GooglePlay:
        case LoginType::AppleLogin:
        case LoginType::GameCenter: return "icon-games";
        default: return "icon-device";
    }
}

}  // namespace game
