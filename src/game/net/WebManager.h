#pragma once

#include "engine/core/Function.h"
#include "game/foundation/Host.h"

namespace game {

// Questions to the game server. Without one the player is offline: nothing is answered.
class WebManager : public Host<WebManager> {
  public:
    using OnResult = engine::Function<void(bool)>;
    using OnCode = engine::Function<void(int)>;  // 0: yes; -1: no answer

    virtual ~WebManager() = default;

    virtual bool IsConnectInternet() { return false; }
    virtual void RequestServerTime(OnResult onResult) { onResult(false); }
    virtual void RequestShopCheck(int /*productID*/, OnCode onCode) { onCode(-1); }
    virtual void RequestUploadChangedCache(OnResult onResult) { onResult(false); }
    virtual void RequestMailList(OnResult onResult) { onResult(false); }
    virtual void RequestFriendAll(OnResult onResult) { onResult(false); }
};

}  // namespace game
