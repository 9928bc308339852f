#include "engine/core/Log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::mutex mutex;
LogListener currentListener;

}  // namespace

void Log(LogLevel level, std::string_view text) {
    const std::lock_guard lock(mutex);
    if (currentListener) return currentListener(level, text);
    constexpr const char* kPrefix[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", kPrefix[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
}

void SetLogListener(LogListener listener) {
    const std::lock_guard lock(mutex);
    currentListener = std::move(listener);
}

}  // namespace engine
