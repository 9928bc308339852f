#include "game/online/AccountPlatform.h"

#include <utility>

#include "game/net/records/AccountPackets.h"
#include "game/online/AuthServiceStandIn.h"
#include "game/player/Profile.h"
#include "game/services/SystemManager.h"

namespace game {

void DeviceAuthProvider::SignInAsync(OnSigned onSigned) {
    const bool isKnown = !SystemManager::DeviceID.empty();
    onSigned({.authType = LoginType::DeviceID},
             isKnown ? AuthErrorCode::SUCCESS : AuthErrorCode::FAILED_SIGNED);
}

AccountPlatform::AccountPlatform() {
    mAuthProviders.emplace(LoginType::DeviceID, std::make_unique<DeviceAuthProvider>());
    for (const LoginType service : {LoginType::Facebook, LoginType::GooglePlay}) {
        mAuthProviders.emplace(service, std::make_unique<AuthServiceStandIn>(service));
    }
}

void AccountPlatform::RequestSignIn(LoginType loginType, AuthProvider::OnSigned onSigned) {
    const auto provider = mAuthProviders.find(loginType);
    if (provider == mAuthProviders.end()) return onSigned({}, AuthErrorCode::FAILED_SIGNED);
    provider->second->SignInAsync(std::move(onSigned));
}

// After a crash the settings may lag behind the state.
void AccountPlatform::Initialize() {
    mCurrent.reset();
    AuthUserInfo kept = CachingManager::GetLoginIdentity();
    if (kept.userId.empty()) kept = AuthUserInfo::GetCache();
    if (!kept.userId.empty()) ChangeAuthProvider(kept);
    if (!mCurrent) SetDefaultAuthProvier();
}

void AccountPlatform::SetDefaultAuthProvier() {
    mAuthProviders.at(LoginType::DeviceID)
        ->SignInAsync([this](const AuthUserInfo& device, AuthErrorCode code) {
            if (code == AuthErrorCode::SUCCESS) ChangeAuthProvider(device);
        });
}

void AccountPlatform::SignOut() {
    if (IsAuthSupport()) SetDefaultAuthProvier();
}

void AccountPlatform::ChangeAuthProvider(const AuthUserInfo& changeAuthUser) {
    if (!mAuthProviders.contains(changeAuthUser.authType)) return;
    if (mCurrent && mCurrent->authType != changeAuthUser.authType) {
        mAuthProviders.at(mCurrent->authType)->SignOut();
    }
    mCurrent = changeAuthUser;
    mCurrent->SetCache();
    CachingManager::SetLoginIdentity(*mCurrent);
}

void AccountPlatform::OnLogin(const RSLoginPacketBody& loginBody) {
    ChangeAuthProvider({.authType = static_cast<LoginType>(loginBody.loginType), .userId = loginBody.uid});
}

}  // namespace game
