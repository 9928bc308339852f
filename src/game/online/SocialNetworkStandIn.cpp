#include "game/online/SocialNetworkStandIn.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Json.h"
#include "game/foundation/KeepLatest.h"
#include "game/foundation/LocalPrefs.h"
#include "game/net/AccountHost.h"
#include "game/net/GameConfiguration.h"
#include "game/online/AuthServiceStandIn.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

const engine::DescribedClasses<SocialNetworkStandIn> kClass;

constexpr std::string_view kIsSignedIn = "SOCIAL_STAND_IN_SIGNED_IN";

// Our content server has their pictures, too.
std::string ListFriends() {
    const std::string pictures = GameConfiguration::Instance().GetResourcePatchUrl("img");
    const auto known = [&pictures](const char* id, const char* name, const std::string& picture) {
        return SocialFriend{id, name, {{pictures + "portrait-" + picture + ".png"}}};
    };
    return engine::WriteJson(
        SocialFriends{{known("17", "Nettle Marsh", "dog"), known("18", "Tilly Brook", "koala"),
                       known("19", "Rowan Hill", "hamster"), known("20", "Pippin Orchard", "frog"),
                       known("21", "Olive Grove", "pig"), known("22", "Ginger Bright", "lion"),
                       known("23", "Sorrel Meadow", "cow")}});
}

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
                                onAnswer = std::move(onAnswer)] { onAnswer(answers ? ListFriends() : ""); });
}

// --- Sharing

void SocialNetworkStandIn::ShareByApp(const std::string& title, const std::string& message) {
    KeepLatest(mShared, "app: " + (title.empty() ? message : title + ": " + message));
}

void SocialNetworkStandIn::ShareByDialog(const std::string& message) {
    KeepLatest(mShared, "dialog: " + message);
    UIWindowToast::Open(message);
}

}  // namespace game
