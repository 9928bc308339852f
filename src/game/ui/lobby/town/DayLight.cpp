#include "game/ui/lobby/town/DayLight.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

constexpr DayLight kDay{1, 0, 0}, kDusk{0, 1, 0}, kEvening{0, 0, 1};

struct Change {
    float hour;
    DayLight before, after;
};
constexpr std::array kChanges{Change{0, kEvening, kEvening}, Change{6, kEvening, kDusk},
                              Change{7, kDusk, kDay}, Change{19, kDay, kDusk}, Change{20, kDusk, kEvening}};
constexpr float kFadeHours = 1.0f / 6;

float HourOf(engine::DateTime time) {
    const std::int64_t seconds = (time.ticks - time.Date().ticks) / engine::DateTime::kTicksPerSecond;
    return static_cast<float>(seconds) / 3600;
}

}  // namespace

DayLight DayLight::At(engine::DateTime localTime) {
    const float hour = HourOf(localTime);
    const auto next = std::ranges::upper_bound(kChanges, hour, {}, &Change::hour);
    const auto& [begin, before, after] = *std::prev(next);
    const float share = std::min(1.0f, (hour - begin) / kFadeHours);
    return {engine::Lerp(before.day, after.day, share), engine::Lerp(before.dusk, after.dusk, share),
            engine::Lerp(before.evening, after.evening, share)};
}

bool DayLight::IsEvening(engine::DateTime localTime) {
    const float hour = HourOf(localTime);
    return hour < 6 || hour >= 20;
}

}  // namespace game
