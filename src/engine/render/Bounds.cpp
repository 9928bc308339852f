#include "engine/render/Bounds.h"

#include <algorithm>
#include <cmath>

namespace engine {

Rect BoundsOf(const Matrix& matrix, const Rect& rect) {
    const Vector3 center = matrix.TransformPoint({rect.x + rect.width / 2, rect.y + rect.height / 2, 0});
    const float width = std::abs(matrix.axisX.x) * rect.width + std::abs(matrix.axisY.x) * rect.height;
    const float height = std::abs(matrix.axisX.y) * rect.width + std::abs(matrix.axisY.y) * rect.height;
    return {center.x - width / 2, center.y - height / 2, width, height};
}

Rect Union(const Rect& a, const Rect& b) {
    const float left = std::min(a.x, b.x), bottom = std::min(a.y, b.y);
    return {left, bottom, std::max(a.x + a.width, b.x + b.width) - left,
            std::max(a.y + a.height, b.y + b.height) - bottom};
}

Rect CommonPart(const Rect& a, const Rect& b) {
    const float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
    return {left, bottom, std::max(std::min(a.x + a.width, b.x + b.width) - left, 0.0f),
            std::max(std::min(a.y + a.height, b.y + b.height) - bottom, 0.0f)};
}

}  // namespace engine
