#pragma once

#include <string>
#include <string_view>

#include "engine/core/Function.h"

namespace engine {

class SceneObject;

enum class LogLevel { Info, Warning, Error, Exception };

// Lines come out exactly as given, one a call, and go to the standard error stream unless somebody listens.
// Colour marks such as "<color=red>" are part of the text.
void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) {
    Log(LogLevel::Info, text);
}
inline void LogWarning(std::string_view text) {
    Log(LogLevel::Warning, text);
}
inline void LogError(std::string_view text) {
    Log(LogLevel::Error, text);
}
// A fault that nobody foresaw, with the name of the object that it concerns, if there is one.
void LogException(std::string_view text, const SceneObject* concerned = nullptr);

// Takes over all lines, one at a time and from any thread, until it is replaced; none: back to the error
// stream. It must not log anything itself.
using LogListener = Function<void(LogLevel, std::string_view)>;
void SetLogListener(LogListener listener);

// The functions that are running, this one first: a line "  at name()" for each whose name is known.
std::string CallStackText();

}  // namespace engine
