#include "game/online/AuthServiceStandIn.h"

#include <cstdlib>
#include <utility>

#include "game/net/records/IdentityProof.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

std::string ReadSetting(const char* name, const char* usual) {
    const char* value = std::getenv(name);
    return value && *value ? value : usual;
}

}  // namespace

void AuthServiceStandIn::SignInAsync(OnSigned onSigned) {
    AuthUserInfo user{.authType = mType, .userId = behaviour.person};
    if (user.userId.empty()) user.userId = ReadSetting("FIGWICK_PERSON", "player");
    user.accessToken =
        WriteIdentityProof(ReadSetting("FIGWICK_PHRASE", ""), static_cast<std::int16_t>(mType), user.userId);
    UIUtils::DelayUnScaledTime(
        behaviour.seconds, [user = std::move(user), code = behaviour.code, onSigned = std::move(onSigned)] {
            onSigned(code == AuthErrorCode::SUCCESS ? user : AuthUserInfo(), code);
        });
}

}  // namespace game
