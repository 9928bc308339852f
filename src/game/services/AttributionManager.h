#pragma once

#include "game/foundation/Host.h"

namespace game {

enum class AttributionEventToken { None, CL_AppLunch, CL_FirstPurchase = 25 };

// Tells those who advertise the game what became of the players they sent. Without a service behind it nobody
// is told.
class AttributionManager : public Host<AttributionManager> {
  public:
    virtual ~AttributionManager() = default;

    virtual void Initialize() {}
    virtual void CustomEventSend(AttributionEventToken /*token*/) {}
    virtual void CustomStageEndEvent(int /*stageNum*/) {}  // cleared for the first time
};

}  // namespace game
