#pragma once

#include "engine/core/Math.h"

namespace engine {

// The upright box around a rectangle that is placed, turned and scaled by a matrix.
Rect BoundsOf(const Matrix& matrix, const Rect& rect);

Rect Union(const Rect& a, const Rect& b);
Rect CommonPart(const Rect& a, const Rect& b);  // without width or height if there is none
constexpr bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

}  // namespace engine
