#include "game/online/AccountPlatform.h"

#include "game/net/records/AccountPackets.h"
#include "game/services/SystemManager.h"

namespace game {

void DeviceAuthProvider::SignInAsync(OnSigned onSigned) {
    const bool isKnown = !SystemManager::DeviceID.empty();
    onSigned({.authType = LoginType::DeviceID},
             isKnown ? AuthErrorCode::SUCCESS : AuthErrorCode::FAILED_SIGNED);
}

void AccountPlatform::Initialize() {
    const AuthUserInfo kept = AuthUserInfo::GetCache();
    if (!kept.userId.empty() && mAuthProviders.contains(kept.authType)) {
        mCurrent = kept;
    } else {
        SetDefaultAuthProvier();
    }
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
    if (!mAuthProviders.contains(changeAuthUser.authType) || mCurrent == changeAuthUser) return;
    if (mCurrent && mCurrent->authType != changeAuthUser.authType) {
        mAuthProviders.at(mCurrent->authType)->SignOut();
    }
    mCurrent = changeAuthUser;
    mCurrent->SetCache();
}

void AccountPlatform::OnLogin(const RSLoginPacketBody& loginBody) {
    ChangeAuthProvider({.authType = static_cast<LoginType>(loginBody.loginType), .userId = loginBody.uid});
}

}  // namespace game
