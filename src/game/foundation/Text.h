#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Format.h"

namespace game {

class Text {
  public:
    template <class... Arguments>
    static std::string Format(std::string_view format, const Arguments&... arguments) {
        return engine::Format(format, arguments...);
    }
    // One after another, with nothing between.
    template <class... Arguments>
    static std::string StringBuild(std::string_view main, const Arguments&... arguments) {
        std::string text(main);
        ((text += engine::Format("{0}", arguments)), ...);
        return text;
    }

    // Numbers and words out of a list text; what can't be read is skipped. An empty text gives nothing.
    static std::optional<std::vector<int>> Split2Index(std::string_view str);  // above 0, or nothing
    static std::optional<std::vector<int>> Split2Int(std::string_view str, std::string_view separators);
    static std::optional<std::vector<float>> Split2Float(std::string_view str, std::string_view separators);
    static std::optional<std::vector<std::string>> Split2Str(std::string_view str,
                                                             std::string_view separators);

    static std::string ToCamelCase(std::string_view str);  // "Hello" to "hello"; a single letter stays
};

}  // namespace game
