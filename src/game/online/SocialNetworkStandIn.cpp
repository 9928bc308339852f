#include "game/online/SocialNetworkStandIn.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/foundation/LocalPrefs.h"
#include "game/net/AccountHost.h"
#include "game/online/AuthServiceStandIn.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<SocialNetworkStandIn> kClass;

constexpr std::string_view kIsSignedIn = "SOCIAL_STAND_IN_SIGNED_IN";

constexpr const char* kFriends = R"({"data": [
    {"id": "17", "name": "Nettle Marsh"}, {"id": "18", "name": "Tilly Brook"},
    {"id": "19", "name": "Rowan Hill"},   {"id": "20", "name": "Pippin Orchard"},
    {"id": "21", "name": "Olive Grove"},  {"id": "22", "name": "Ginger Bright"},
    {"id": "23", "name": "Sorrel Meadow"}]})";

}  // namespace

void SocialNetworkStandIn::SetNext(SocialAnswer answer) {
    AuthBehaviour& behaviour = AuthServiceStandIn::behaviour;
    behaviour = {.person = behaviour.person};
    if (answer == SocialAnswer::Cancelled) behaviour.code = AuthErrorCode::CANCELED;
    if (answer == SocialAnswer::Failed) behaviour.code = AuthErrorCode::FAILED_SIGNED;
    if (answer == SocialAnswer::Slow) behaviour.seconds = 8;
    LocalPrefs::SetBoolFromKey(kIsSignedIn, false);
}

bool SocialNetworkStandIn::IsSignedIn() const {
    return LocalPrefs::GetBoolFromKey(kIsSignedIn, false) ||
           AccountHost::Get().CurrentAuthUser().authType == LoginType::Facebook;
}

void SocialNetworkStandIn::SignIn(engine::Function<void(bool)> onResult) {
    AuthServiceStandIn(LoginType::Facebook)
        .SignInAsync([onResult = std::move(onResult)](const AuthUserInfo&, AuthErrorCode code) {
            const bool isSignedIn = code == AuthErrorCode::SUCCESS;
            LocalPrefs::SetBoolFromKey(kIsSignedIn, isSignedIn);
            onResult(isSignedIn);
        });
}

void SocialNetworkStandIn::RequestFriends(engine::Function<void(const std::string&)> onAnswer) {
    const AuthBehaviour& behaviour = AuthServiceStandIn::behaviour;
    UIUtils::DelayUnScaledTime(behaviour.seconds,
                               [answers = behaviour.code == AuthErrorCode::SUCCESS,
                                onAnswer = std::move(onAnswer)] { onAnswer(answers ? kFriends : ""); });
}

// --- Sharing

void SocialNetworkStandIn::ShareByApp(const std::string& title, const std::string& message) {
    Note("app: " + (title.empty() ? message : title + ": " + message));
}

void SocialNetworkStandIn::ShareByDialog(const std::string& message) {
    Note("dialog: " + message);
    UIWindowToast::Open(message);
}

void SocialNetworkStandIn::Note(std::string shared) {
    constexpr std::size_t kLongest = 50;
    mShared.push_back(std::move(shared));
    if (mShared.size() > kLongest) mShared.pop_front();
}

}  // namespace game
