#pragma once

#include "engine/core/Math.h"

namespace engine {

// The upright box around a rectangle that is placed, turned and scaled by a matrix.
Rect BoundsOf(const Matrix& matrix, const Rect& rect);

}  // namespace engine
