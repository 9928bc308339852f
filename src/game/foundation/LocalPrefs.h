#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace game {

// The player's choices and small flags on this device. The first reader of a missing key stores its default,
// and that one stays; only the 64-bit getter stores nothing.
class LocalPrefs {
  public:
    static int GetIntFromKey(std::string_view key, int defaultValue);
    static void SetIntFromKey(std::string_view key, int value);
    static bool GetBoolFromKey(std::string_view key, bool defaultValue);  // true only for a stored 1
    static void SetBoolFromKey(std::string_view key, bool value);
    static float GetFloatFromKey(std::string_view key, float defaultValue);
    static void SetFloatFromKey(std::string_view key, float value);
    static std::string GetStringFromKey(std::string_view key);
    static void SetStringFromKey(std::string_view key, std::string_view value);
    static std::int64_t GetLongFromKey(std::string_view key, std::int64_t defaultValue);
    static void SetLongFromKey(std::string_view key, std::int64_t value);

    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);

    // GetKey("{0}_{1}", "PREFS_MAIL", userKey)
    template <class... Arguments>
    static std::string GetKey(std::string_view pattern, const Arguments&... arguments) {
        return engine::Format(pattern, arguments...);
    }
    static void InitPrefs(std::string_view /*uid*/) {}
};

}  // namespace game
