#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>

#include "engine/core/SceneObject.h"

namespace engine {
namespace {

std::mutex mutex;
LogListener currentListener;

}  // namespace

void Log(LogLevel level, std::string_view text) {
    const std::lock_guard lock(mutex);
    if (currentListener) return currentListener(level, text);
    constexpr const char* kPrefix[] = {"", "warning: ", "error: ", "exception: "};
    std::fprintf(stderr, "%s%.*s\n", kPrefix[static_cast<int>(level)], static_cast<int>(text.size()),
                 text.data());
}

void LogException(std::string_view text, const SceneObject* concerned) {
    Log(LogLevel::Exception,
        concerned ? std::string(text) + " (" + concerned->Name() + ")" : std::string(text));
}

void SetLogListener(LogListener listener) {
    const std::lock_guard lock(mutex);
    currentListener = std::move(listener);
}

}  // namespace engine
