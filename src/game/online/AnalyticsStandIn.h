#pragma once

#include "game/services/analytics/AnalyticsService.h"

namespace game {

// In place of those who count what players do: it takes every event. Which ones, `LogManager` notes.
class AnalyticsStandIn final : public AnalyticsService {
  public:
    void LogEvent(std::string_view /*name*/, std::span<const AnalyticsParameter> /*parameters*/) override {}
};

}  // namespace game
