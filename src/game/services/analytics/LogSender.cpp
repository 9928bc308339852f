#include "game/services/analytics/LogSender.h"

#include "game/services/analytics/AnalyticsServiceSender.h"

namespace game {

void LogSender::Initialize() {
    LogSenderList.clear();
    LogSenderList.push_back(std::make_unique<AnalyticsServiceSender>());
    for (const auto& sender : LogSenderList) sender->Initialize();
}

void LogSender::Send(std::string_view evtName, const LogParameters& parameters) {
    if (evtName.empty()) return;
    for (const auto& sender : LogSenderList) sender->Send(evtName, parameters);
}

}  // namespace game
