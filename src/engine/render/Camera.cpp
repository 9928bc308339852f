#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/core/SceneObject.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {

constexpr float kDesignAspect = 9.0f / 16;
constexpr float kDesignUnits = 960;  // in a world unit

}  // namespace

Camera* Camera::Main() {
    for (Camera* camera : All()) {
        if (camera->IsActive() && camera->Object().Tag() == "MainCamera") return camera;
    }
    return nullptr;
}

Vector2 Camera::PixelSize() const {
    return ScreenSize();
}

float Camera::Aspect() const {
    const Vector2 size = PixelSize();
    return size.x / size.y;
}

float Camera::HalfHeight() const {
    return keepsWidth ? orthographicSize * std::max(1.0f, kDesignAspect / Aspect()) : orthographicSize;
}

float Camera::PixelsPerDesignUnit() const {
    return PixelSize().y / (2 * HalfHeight()) / kDesignUnits;
}

float Camera::ScaleOf(const Matrix& place) {
    return Length(place.axisY) * kDesignUnits;
}

Vector3 Camera::ScreenToWorld(Vector2 screenPoint) const {
    const Vector2 point = ScreenToViewport(screenPoint);
    const float halfHeight = HalfHeight();
    const Vector3 seen{(point.x * 2 - 1) * halfHeight * Aspect(), (point.y * 2 - 1) * halfHeight, 0};
    const Vector3 world = Rotate(Object().Rotation(), seen) + Object().Position();
    return {world.x, world.y, 0};
}

Vector2 Camera::WorldToViewport(Vector3 worldPoint) const {
    const Vector3 seen = Rotate(Object().Rotation().Inverse(), worldPoint - Object().Position());
    const float halfHeight = HalfHeight();
    return {(seen.x / (halfHeight * Aspect()) + 1) / 2, (seen.y / halfHeight + 1) / 2};
}

Vector2 Camera::WorldToScreen(Vector3 worldPoint) const {
    const Vector2 point = WorldToViewport(worldPoint), size = PixelSize();
    return {point.x * size.x, point.y * size.y};
}

Vector2 Camera::ScreenToViewport(Vector2 screenPoint) const {
    const Vector2 size = PixelSize();
    return {screenPoint.x / size.x, screenPoint.y / size.y};
}

}  // namespace engine
