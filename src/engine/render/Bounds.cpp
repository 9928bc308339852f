#include "engine/render/Bounds.h"

#include <cmath>

namespace engine {

Rect BoundsOf(const Matrix& matrix, const Rect& rect) {
    const Vector3 center = matrix.TransformPoint({rect.x + rect.width / 2, rect.y + rect.height / 2, 0});
    const float width = std::abs(matrix.axisX.x) * rect.width + std::abs(matrix.axisY.x) * rect.height;
    const float height = std::abs(matrix.axisX.y) * rect.width + std::abs(matrix.axisY.y) * rect.height;
    return {center.x - width / 2, center.y - height / 2, width, height};
}

}  // namespace engine
