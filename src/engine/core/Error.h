#pragma once

#include <string>

namespace engine {

// Says in words what went wrong; empty when nothing did.
//
//     if (Error error = ReadJson(text, level)) return LogError("level 12: " + error.text);
struct [[nodiscard]] Error {
    std::string text{};

    explicit operator bool() const { return !text.empty(); }
};

}  // namespace engine
