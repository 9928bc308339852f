#pragma once

#include "engine/core/DateTime.h"
#include "game/foundation/Host.h"

namespace game {

// News that reach the player while he is elsewhere. Without a service behind it none do.
class PushManager : public Host<PushManager> {
  public:
    virtual ~PushManager() = default;

    virtual void Initialize() {}
    virtual void OnLogout() {}                                      // he gets none any more
    virtual void SetLastLoginAt(engine::DateTime /*localTime*/) {}  // he plays: a stage begins or ends

    // --- What he wants to hear of, on this device. Without the first there is nothing else.
    static bool IsManage();  // anything
    static bool IsNight();   // also at night
    static bool IsHeartFull();
    virtual void SetManage(bool isWanted);
    virtual void SetNight(bool isWanted);
    virtual void SetHeartFull(bool isWanted);
};

}  // namespace game
