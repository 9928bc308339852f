#pragma once

#include <optional>
#include <string_view>

#include "engine/core/Enum.h"

namespace game {

// Reads enumeration values out of texts and numbers. A text is a number, taken as it is, or member names
// separated by commas, whose values are combined.
class EnumUtil {
  public:
    template <engine::DescribedEnum E>
    static std::optional<E> Parse(std::string_view value, bool ignoreCase = true) {
        const std::optional<int> number = Read(engine::EnumOf<E>(), value, ignoreCase);
        return number ? std::optional<E>(static_cast<E>(*number)) : std::nullopt;
    }
    // Numbers without a member give the zero value.
    template <engine::DescribedEnum E>
    static E Parse(int value) {
        E result{};
        Contains(value, result);
        return result;
    }

    // If these return false, `result` is the zero value.
    template <engine::DescribedEnum E>
    static bool TryParse(std::string_view value, bool ignoreCase, E& result) {
        const std::optional<E> parsed = Parse<E>(value, ignoreCase);
        result = parsed.value_or(E{});
        return parsed.has_value();
    }
    template <engine::DescribedEnum E>
    static bool TryParse(std::string_view value, E& result) {
        return TryParse(value, true, result);
    }
    template <engine::DescribedEnum E>
    static bool TryParse(int value, E& result) {
        return Contains(value, result);
    }
    template <engine::DescribedEnum E>
    static bool Contains(int value, E& result) {
        const bool isMember = !engine::EnumOf<E>().NameOf(value).empty();
        result = isMember ? static_cast<E>(value) : E{};
        return isMember;
    }

  private:
    static std::optional<int> Read(const engine::EnumInfo& info, std::string_view value, bool ignoreCase);
};

}  // namespace game
