#pragma once

#include <string_view>

#include "engine/core/Function.h"

namespace engine {

enum class LogLevel { Info, Warning, Error };

// Lines come out exactly as given, one a call, and go to the standard error stream unless somebody listens.
void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Takes over all lines until it is replaced; none: back to the error stream.
using LogListener = Function<void(LogLevel, std::string_view)>;
void SetLogListener(LogListener listener);

}  // namespace engine
