#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A calendar date and time without a zone, counted in ticks of 100 ns from the first moment of year 1.
struct DateTime {
    std::int64_t ticks = 0;

    static constexpr std::int64_t kTicksPerSecond = 10'000'000;
    static constexpr std::int64_t kTicksPerDay = 86'400 * kTicksPerSecond;

    struct Parts {
        int year = 1, month = 1, day = 1;
        int hour = 0, minute = 0, second = 0;
    };

    // Nothing when there is no such day or time.
    static std::optional<DateTime> FromParts(const Parts& parts);
    static DateTime FromUnixMilliseconds(std::int64_t milliseconds);

    Parts ToParts() const;
    std::int64_t ToUnixMilliseconds() const;
    int DayOfWeek() const;  // Sunday 0 to Saturday 6
    DateTime Date() const { return {ticks - ticks % kTicksPerDay}; }
    // The pattern's yyyy, MM, dd, HH, mm and ss are filled in; all else stays.
    std::string ToText(std::string_view pattern) const;

    DateTime AddDays(std::int64_t days) const { return {ticks + days * kTicksPerDay}; }
    DateTime AddSeconds(std::int64_t seconds) const { return {ticks + seconds * kTicksPerSecond}; }

    auto operator<=>(const DateTime&) const = default;
};

}  // namespace engine
