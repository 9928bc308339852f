#include "engine/motion/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace engine {
namespace {

float BounceOut(float t) {
    constexpr float kBounce = 7.5625f;
    if (t < 1 / 2.75f) return kBounce * t * t;
    if (t < 2 / 2.75f) return kBounce * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f;
    if (t < 2.5f / 2.75f) return kBounce * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f;
    return kBounce * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f;
}

}  // namespace

float Evaluate(Ease ease, float t) {
    const float rest = 1 - t;
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::SineOut: return std::sin(t * kPi / 2);
        case Ease::SineInOut: return (1 - std::cos(t * kPi)) / 2;
        case Ease::QuadIn: return t * t;
        case Ease::QuadOut: return 1 - rest * rest;
        case Ease::QuadInOut: return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
        case Ease::CubicIn: return t * t * t;
        case Ease::CubicOut: return 1 - rest * rest * rest;
        case Ease::ExpoOut: return t >= 1 ? 1 : 1 - std::exp2(-10 * t);
        case Ease::BackOut: {
            constexpr float kBack = 1.4f;
            return 1 - rest * rest * ((kBack + 1) * rest - kBack);
        }
        case Ease::BounceOut: return BounceOut(t);
    }
    return t;
}

double EarliestTimeOf(Ease ease, double way) {
    const double rest = 1 - way;
    switch (ease) {
        case Ease::Linear: return way;
        case Ease::SineOut: return std::asin(way) * 2 / std::numbers::pi;
        case Ease::SineInOut: return std::acos(1 - 2 * way) / std::numbers::pi;
        case Ease::QuadIn: return std::sqrt(way);
        case Ease::QuadOut: return 1 - std::sqrt(rest);
        case Ease::QuadInOut: return way < 0.5 ? std::sqrt(way / 2) : 1 - std::sqrt(rest / 2);
        case Ease::CubicIn: return std::cbrt(way);
        case Ease::CubicOut: return 1 - std::cbrt(rest);
        case Ease::ExpoOut: return rest > 0 ? std::min(-std::log2(rest) / 10, 1.0) : 1;
        case Ease::BackOut:
        case Ease::BounceOut: return 0;
    }
    return 0;
}

float Curve::Evaluate(float t) const {
    if (keys.empty()) return t;
    if (t <= keys.front().time) return keys.front().value;
    if (t >= keys.back().time) return keys.back().value;
    const auto next = std::upper_bound(keys.begin(), keys.end(), t,
                                       [](float time, const Key& key) { return time < key.time; });
    const Key &a = next[-1], &b = *next;
    const float length = b.time - a.time;
    const float u = (t - a.time) / length;
    const float u2 = u * u, u3 = u2 * u;
    return (2 * u3 - 3 * u2 + 1) * a.value + (u3 - 2 * u2 + u) * length * a.outTangent +
           (3 * u2 - 2 * u3) * b.value + (u3 - u2) * length * b.inTangent;
}

float SpringShare(float strength, float seconds) {
    return 1 - std::exp(-strength * seconds);
}

}  // namespace engine
