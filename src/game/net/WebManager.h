#pragma once

#include <string>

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

    // --- Words to our support, also without an account. A report about the device goes with them.
    virtual bool IsValidDomain() { return false; }  // the game server's address is known
    // Asks for it.
    virtual void RequestServerInfoURL(const std::string& /*url*/, OnCode onCode) { onCode(-1); }
    virtual void RequestCustomerSatisfactionSend(int /*type*/, const std::string& /*content*/,
                                                 const std::string& /*email*/, OnCode onCode) {
        onCode(-1);
    }
    virtual void RequestCustomerSatisfactionGuestSend(int /*type*/, const std::string& /*content*/,
                                                      const std::string& /*email*/, OnCode onCode) {
        onCode(-1);
    }
};

}  // namespace game
