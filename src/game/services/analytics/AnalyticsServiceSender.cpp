#include "game/services/analytics/AnalyticsServiceSender.h"

#include <vector>

#include "game/foundation/StringExtensions.h"
#include "game/services/analytics/AnalyticsService.h"

namespace game {
namespace {

AnalyticsParameter ToParameter(const std::string& name, const LogData& data) {
    switch (data.mValueType) {
        case LogValueType::Long: return {name, ToLong(data.mValuie)};
        case LogValueType::Double: return {name, ToDouble(data.mValuie)};
        case LogValueType::Text: break;
    }
    return {name, data.mValuie};
}

}  // namespace

void AnalyticsServiceSender::Send(std::string_view evt, const LogParameters& parameters) {
    if (!AnalyticsService::Exists()) return;
    std::vector<AnalyticsParameter> sent;
    for (const auto& [name, data] : parameters) sent.push_back(ToParameter(name, data));
    AnalyticsService::Get().LogEvent(evt, sent);
}

}  // namespace game
