#pragma once

#include <string>

#include "game/foundation/MonoSingleton.h"
#include "game/services/AttributionManager.h"

namespace game {

// Tells the attribution service what players do, by the tokens in the settings. No token: nothing is sent.
class AttributionClient final : public MonoSingleton<AttributionClient>, public AttributionManager {
  public:
    DESCRIBE(AttributionClient, MonoSingleton<AttributionClient>)

    void CustomEventSend(AttributionEventToken token) override;
    void CutomEventSend(double price, std::string_view currency) override;
    void TrackEvent() override;
    void CustomStageEndEvent(int stageNum) override;
    void OnPushToken(std::string_view token) override;
    void SetOfflineMode(bool enabled) override;

    static std::string GetEventToken(AttributionEventToken token);  // empty: none

  protected:
    void OnCreated() override;
    void OnApplicationPaused(bool paused) override;
};

}  // namespace game
