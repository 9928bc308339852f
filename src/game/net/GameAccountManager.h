#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/core/Function.h"
#include "game/foundation/Singleton.h"

namespace game {

// The account at the game server that the player is signed in with.
class GameAccountManager : public Singleton<GameAccountManager> {
  public:
    bool IsLoggedIn() const { return mIsLoggedIn; }
    bool HasUserKey() const { return mUserKey != 0; }
    std::int64_t GetUserKey() const { return mUserKey; }
    const std::string& GetPID() const { return mPid; }  // by which our support knows the player
    const std::string& GetSession() const { return mSession; }  // goes with every request

    bool IsSignedInAuth() const { return mIsLoggedIn && mIsSocial; }

    // Social: it belongs to an account elsewhere, so that another phone can find it.
    void SetAccount(std::int64_t userKey, bool isSocial = false, std::string pid = {}) {
        mUserKey = userKey;
        mPid = std::move(pid);
        mIsLoggedIn = userKey != 0;
        mIsSocial = isSocial;
    }
    void SetSession(std::string session) { mSession = std::move(session); }
    void OnDisconnect() { mIsLoggedIn = false; }  // the server can't be reached: he is the same player
    // The server wants him no more. Calls back when he is signed out elsewhere, too.
    void OnDisconnect(bool /*signOut*/, const engine::Function<void(bool)>& callback) {
        SetAccount(0);
        callback(true);
    }

    // Answers whether the player has been without the server for too long, and is ready to sign in again. As
    // long as nobody can, he may play on.
    void RequestOfflineOut(const engine::Function<void(bool)>& callback) const { callback(false); }

  private:
    std::int64_t mUserKey = 0;
    std::string mPid, mSession;
    bool mIsLoggedIn = false, mIsSocial = false;
};

}  // namespace game
