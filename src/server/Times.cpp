#include "server/Times.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>

namespace server {
namespace {

constexpr std::size_t kLongestName = 64;
constexpr std::int64_t kFirstSeason = 1'604'502'000;

bool IsPlain(char letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
           (letter >= '0' && letter <= '9') || letter == '_' || letter == '+' || letter == '-' ||
           letter == '/';
}

// The name becomes part of a path, and without its file the C library would silently take UTC.
bool IsZone(const std::string& name) {
    std::error_code missing;
    return !name.empty() && name.size() <= kLongestName && name.front() != '/' &&
           std::ranges::all_of(name, IsPlain) &&
           std::filesystem::is_regular_file("/usr/share/zoneinfo/" + name, missing);
}

void SetZone(const char* name) {
    name ? setenv("TZ", name, 1) : unsetenv("TZ");
    tzset();
}

}  // namespace

std::optional<std::int64_t> OffsetOfZone(const std::string& zone, std::int64_t now) {
    if (!IsZone(zone)) return std::nullopt;
    const char* const before = std::getenv("TZ");
    const std::optional<std::string> own = before ? std::optional<std::string>(before) : std::nullopt;
    SetZone((":" + zone).c_str());
    const std::time_t moment = now;
    std::tm local{};
    localtime_r(&moment, &local);
    SetZone(own ? own->c_str() : nullptr);
    return local.tm_gmtoff;
}

std::int64_t SeasonAt(std::int64_t now) {
    return now + kWeek - ((now - kFirstSeason) % kWeek + kWeek) % kWeek;
}

}  // namespace server
