#include "game/foundation/LocalPrefs.h"

#include "engine/platform/Settings.h"

namespace game {
namespace {

engine::Settings& Store() {
    return engine::Settings::Get();
}

}  // namespace

int LocalPrefs::GetIntFromKey(std::string_view key, int defaultValue) {
    if (!HasKey(key)) Store().SetInt(key, defaultValue);
    return Store().GetInt(key);
}

void LocalPrefs::SetIntFromKey(std::string_view key, int value) {
    Store().SetInt(key, value);
}

bool LocalPrefs::GetBoolFromKey(std::string_view key, bool defaultValue) {
    return GetIntFromKey(key, defaultValue ? 1 : 0) == 1;
}

void LocalPrefs::SetBoolFromKey(std::string_view key, bool value) {
    Store().SetInt(key, value ? 1 : 0);
}

float LocalPrefs::GetFloatFromKey(std::string_view key, float defaultValue) {
    if (!HasKey(key)) Store().SetFloat(key, defaultValue);
    return Store().GetFloat(key);
}

void LocalPrefs::SetFloatFromKey(std::string_view key, float value) {
    Store().SetFloat(key, value);
}

std::string LocalPrefs::GetStringFromKey(std::string_view key) {
    if (!HasKey(key)) Store().SetString(key, "");
    return Store().GetString(key);
}

void LocalPrefs::SetStringFromKey(std::string_view key, std::string_view value) {
    Store().SetString(key, value);
}

std::int64_t LocalPrefs::GetLongFromKey(std::string_view key, std::int64_t defaultValue) {
    if (!HasKey(key)) return defaultValue;
    if (const auto number = engine::ReadNumber<std::int64_t>(Store().GetString(key))) return *number;
    Store().SetString(key, "");
    return 0;
}

void LocalPrefs::SetLongFromKey(std::string_view key, std::int64_t value) {
    Store().SetString(key, engine::WriteNumber(value));
}

bool LocalPrefs::HasKey(std::string_view key) {
    return Store().HasKey(key);
}

void LocalPrefs::DeleteKey(std::string_view key) {
    Store().DeleteKey(key);
}

}  // namespace game
