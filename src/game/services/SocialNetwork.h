#pragma once

#include <string>
#include <vector>

#include "engine/core/Describe.h"
#include "engine/core/Function.h"
#include "game/foundation/Host.h"

namespace game {

// How such a service tells, in JSON, whom the player knows there.
struct SocialPictureData {
    std::string url;
    DESCRIBE(SocialPictureData, engine::NoBase, url)
};
struct SocialPicture {
    SocialPictureData data;
    DESCRIBE(SocialPicture, engine::NoBase, data)
};
struct SocialFriend {
    std::string id, name;
    SocialPicture picture;
    DESCRIBE(SocialFriend, engine::NoBase, id, name, picture)
};
struct SocialFriends {
    std::vector<SocialFriend> data;
    DESCRIBE(SocialFriends, engine::NoBase, data)
};

// A service elsewhere where the player has friends of his own. Without one nobody is known there, and no
// window speaks of it.
class SocialNetwork : public Host<SocialNetwork> {
  public:
    virtual ~SocialNetwork() = default;

    virtual bool IsThere() const { return false; }
    virtual bool IsSignedIn() const { return false; }
    // To see his friends; his account at the game server stays what it is.
    virtual void SignIn(engine::Function<void(bool)> onResult) { onResult(false); }
    // `SocialFriends` as the service has written them; empty if it doesn't answer.
    virtual void RequestFriends(engine::Function<void(const std::string&)> onAnswer) { onAnswer({}); }
    // Whether he shares it in the end is his business there. `SystemManager::ShareText` knows which way.
    virtual void ShareByApp(const std::string& /*title*/, const std::string& /*message*/) {}
    virtual void ShareByDialog(const std::string& /*message*/) {}
};

}  // namespace game
