#pragma once

#include "game/services/analytics/ILogSender.h"

namespace game {

// Sends to the analytics service, if there is one.
class AnalyticsServiceSender final : public ILogSender {
  public:
    ILogSender* Initialize() override { return this; }
    void Send(std::string_view evt, const LogParameters& parameters) override;
};

}  // namespace game
