#include "engine/core/DateTime.h"

#include <chrono>
#include <cstdio>

namespace engine {
namespace {

constexpr std::int64_t kUnixEpochDays = 719'162;  // from year 1 to 1970
constexpr std::int64_t kTicksPerMillisecond = DateTime::kTicksPerSecond / 1000;

}  // namespace

std::optional<DateTime> DateTime::FromParts(const Parts& parts) {
    const std::chrono::year_month_day date{std::chrono::year(parts.year),
                                           std::chrono::month(static_cast<unsigned>(parts.month)),
                                           std::chrono::day(static_cast<unsigned>(parts.day))};
    const auto isWithin = [](int value, int end) { return value >= 0 && value < end; };
    if (!date.ok() || parts.year < 1 || parts.year > 9999 || !isWithin(parts.hour, 24) ||
        !isWithin(parts.minute, 60) || !isWithin(parts.second, 60)) {
        return {};
    }
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + kUnixEpochDays;
    const std::int64_t seconds = parts.hour * 3600 + parts.minute * 60 + parts.second;
    return DateTime{days * kTicksPerDay + seconds * kTicksPerSecond};
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
    return {kUnixEpochDays * kTicksPerDay + milliseconds * kTicksPerMillisecond};
}

std::int64_t DateTime::ToUnixMilliseconds() const {
    return (ticks - kUnixEpochDays * kTicksPerDay) / kTicksPerMillisecond;
}

DateTime::Parts DateTime::ToParts() const {
    const std::chrono::year_month_day date{
        std::chrono::sys_days(std::chrono::days(ticks / kTicksPerDay - kUnixEpochDays))};
    const auto second = static_cast<int>(ticks % kTicksPerDay / kTicksPerSecond);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            second / 3600,
            second / 60 % 60,
            second % 60};
}

int DateTime::DayOfWeek() const {
    return static_cast<int>((ticks / kTicksPerDay + 1) % 7);
}

std::string DateTime::ToText(std::string_view pattern) const {
    const Parts parts = ToParts();
    const struct {
        std::string_view name;
        int value;
    } kinds[] = {{"yyyy", parts.year}, {"MM", parts.month},  {"dd", parts.day},
                 {"HH", parts.hour},   {"mm", parts.minute}, {"ss", parts.second}};
    std::string text;
    while (!pattern.empty()) {
        std::size_t taken = 0;
        for (const auto& kind : kinds) {
            if (!pattern.starts_with(kind.name)) continue;
            char digits[16];
            std::snprintf(digits, sizeof digits, "%0*d", static_cast<int>(kind.name.size()), kind.value);
            text += digits;
            taken = kind.name.size();
            break;
        }
        if (taken == 0) text += pattern[taken++];
        pattern.remove_prefix(taken);
    }
    return text;
}

}  // namespace engine
