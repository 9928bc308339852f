#pragma once

#include <cstdlib>
#include <string_view>

#include "engine/core/Log.h"
#include "game/services/SystemManager.h"

namespace game {

constexpr const char* kPhrase = "fig&wick9";

// Lets phones and a game server talk to each other for one history, with a phrase that both know. Errors on
// the way are intended, so nothing is logged.
struct QuietLine {
    QuietLine() {
        setenv("FIGWICK_PHRASE", kPhrase, 1);
        engine::SetLogListener([](engine::LogLevel, std::string_view) {});
    }
    ~QuietLine() {
        SystemManager::DeviceID.clear();
        unsetenv("FIGWICK_PHRASE");
        engine::SetLogListener(nullptr);
    }
    QuietLine(const QuietLine&) = delete;
    QuietLine& operator=(const QuietLine&) = delete;
};

}  // namespace game
