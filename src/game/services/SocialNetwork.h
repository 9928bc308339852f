#pragma once

#include <string>

#include "engine/core/Function.h"
#include "game/foundation/Host.h"

namespace game {

// A service elsewhere where the player has friends of his own. Without one nobody is known there, and no
// window speaks of it.
class SocialNetwork : public Host<SocialNetwork> {
  public:
    virtual ~SocialNetwork() = default;

    virtual bool IsThere() const { return false; }
    virtual bool IsSignedIn() const { return false; }
    // To see his friends; his account at the game server stays what it is.
    virtual void SignIn(engine::Function<void(bool)> onResult) { onResult(false); }
    // {"data": [{"id": "7", "name": "Ann"}, …]}, as the service answers; empty if it doesn't.
    virtual void RequestFriends(engine::Function<void(const std::string&)> onAnswer) { onAnswer({}); }
    // Whether he shares it in the end is his business there. `SystemManager::ShareText` knows which way.
    virtual void ShareByApp(const std::string& /*title*/, const std::string& /*message*/) {}
    virtual void ShareByDialog(const std::string& /*message*/) {}
};

}  // namespace game
