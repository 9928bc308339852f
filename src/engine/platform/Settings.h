#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/Service.h"
#include "engine/platform/Files.h"

namespace engine {

// The player's settings: whole numbers, floats and texts by key, kept in one file. They save themselves: soon
// after a change, when the application is paused, and at the end. Make them before the engine, as its last
// hooks may still write some.
class Settings final : public Service<Settings> {
  public:
    explicit Settings(Files& files);
    ~Settings();

    // A key of another type, or none, answers the default.
    int GetInt(std::string_view key, int defaultValue = 0) const;
    float GetFloat(std::string_view key, float defaultValue = 0) const;
    std::string GetString(std::string_view key, std::string_view defaultValue = {}) const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);

    bool HasKey(std::string_view key) const;
    void DeleteKey(std::string_view key);

    void Save();  // what has changed; for those who can't wait

  private:
    using Value = std::variant<int, float, std::string>;

    void Load();
    template <class T>
    T ValueOf(std::string_view key, T defaultValue) const;
    void Set(std::string_view key, Value value);
    void NoteChange();

    Files& mFiles;
    std::string mPath;
    std::map<std::string, Value, std::less<>> mValues;
    bool mHasChanged = false;
};

}  // namespace engine
