#pragma once

#include <cstdint>
#include <vector>

namespace engine {

enum class Ease : std::uint8_t { Linear, SineOut, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, ExpoOut, BackOut, BounceOut };

// Fraction of the way at a fraction of the time; may overshoot.
float Evaluate(Ease ease, float fraction);

// A hand-made ease: keys from 0 to 1, joined smoothly. Without keys it is linear.
struct Curve {
    struct Key {
        float time = 0, value = 0;
        float inTangent = 0, outTangent = 0;
    };
    std::vector<Key> keys;

    float Evaluate(float fraction) const;
};

}  // namespace engine
