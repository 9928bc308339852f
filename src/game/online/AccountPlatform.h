#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/core/Function.h"
#include "game/net/AuthUserInfo.h"

namespace game {

struct RSLoginPacketBody;

// A service that can say who the player is, or the device.
class AuthProvider {
  public:
    // The identity counts only with SUCCESS; whose it was before stays until somebody adopts the new one.
    using OnSigned = engine::Function<void(const AuthUserInfo&, AuthErrorCode)>;

    virtual ~AuthProvider() = default;
    virtual void SignInAsync(OnSigned onSigned) = 0;
    virtual void SignOut() {}
};

class DeviceAuthProvider final : public AuthProvider {
  public:
    void SignInAsync(OnSigned onSigned) override;
};

// Who the player is, as the next sign-in tells the game server: by default his device. It is kept for the
// next start, together with the state that he came to by it.
class AccountPlatform {
  public:
    AccountPlatform();

    void Initialize();  // the one that was kept, or the device
    const std::optional<AuthUserInfo>& CurrentAuthUser() const { return mCurrent; }
    bool IsAuthSupport() const { return mCurrent && mCurrent->authType != LoginType::DeviceID; }
    // Says who he is there; that counts only once somebody adopts it.
    void RequestSignIn(LoginType loginType, AuthProvider::OnSigned onSigned);
    void SignOut();  // of a service elsewhere; the device takes its place
    void ChangeAuthProvider(const AuthUserInfo& changeAuthUser);
    void OnLogin(const RSLoginPacketBody& loginBody);  // the server says by what it knows him

  private:
    void SetDefaultAuthProvier();

    std::map<LoginType, std::unique_ptr<AuthProvider>> mAuthProviders;
    std::optional<AuthUserInfo> mCurrent;
};

}  // namespace game
