#include "game/foundation/Math.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

constexpr float kTwoPi = 6.2831855f;
constexpr float kRadiansToDegrees = 57.29578f;

}  // namespace

float Math::RandomFloat(float min, float max, engine::Random& random) {
    return random.Range(std::min(min, max), std::max(min, max));
}

int Math::RandomInt(int min, int max, bool sign, engine::Random& random) {
    const int highest = std::min(std::max(min, max), std::numeric_limits<int>::max() - 1);
    const int value = random.Range(std::min(min, max), highest + 1);
    return sign ? value * RandomSign(random) : value;
}

int Math::RandomSign(engine::Random& random) {
    return RandomInt(0, 2, false, random) == 0 ? -1 : 1;
}

int Math::RoundFromZeroToInt(float value) {
    using Limits = std::numeric_limits<int>;
    const double rounded = std::round(static_cast<double>(value));  // a double holds every int
    return std::isnan(rounded) ? 0 : static_cast<int>(std::clamp<double>(rounded, Limits::min(), Limits::max()));
}

float Math::Rate2Percent(float percent, float rate) {
    // In single precision and in this order, since tables are tuned to what comes out.
    return rate == 0 ? 0 : std::nearbyint(rate * 0.01f * percent);
}

float Math::HorizontalAngle(engine::Vector3 direction) {
    return std::atan2(direction.x, direction.z) * kRadiansToDegrees;
}

float Math::DirToTheta(engine::Vector3 dir) {
    return std::atan2(-dir.x, -dir.z);
}

float Math::RadianIn2PI(float radian) {
    const float rest = radian - std::trunc(radian / kTwoPi) * kTwoPi;
    return rest < 0 ? rest + kTwoPi : rest;
}

bool Math::SightAngle(engine::Vector3 dir, float angle) {
    if (engine::Length(dir) <= 0.1f) return true;
    dir.z = 0;
    return RadianIn2PI(DirToTheta(dir) - angle + 0.7853982f) <= 1.5707964f;
}

float Math::AngleAroundAxis(engine::Vector3 dirA, engine::Vector3 dirB, engine::Vector3 axis) {
    const auto flatten = [axis](engine::Vector3 v) {
        const float square = engine::Dot(axis, axis);
        return square > 0 ? v - axis * (engine::Dot(v, axis) / square) : v;
    };
    const engine::Vector3 a = flatten(dirA), b = flatten(dirB);
    const float cosine = std::clamp(engine::Dot(engine::Normalized(a), engine::Normalized(b)), -1.0f, 1.0f);
    const float angle = std::acos(cosine) * kRadiansToDegrees;
    return engine::Dot(axis, engine::Cross(a, b)) < 0 ? -angle : angle;
}

bool Math::BetweenPlaneSide(engine::Vector3 p1, engine::Vector3 p2, engine::Vector3 p3) {
    const engine::Vector3 normal = engine::Normalized(p2 - p1);
    return engine::Dot(normal, p3 - p1) > 0 && engine::Dot(normal * -1, p3 - p2) > 0;
}

engine::Vector3 Math::PlaneRayIntersection(engine::Plane plane, engine::Ray ray) {
    const float slope = engine::Dot(ray.direction, plane.normal);
    if (engine::NearlyEqual(slope, 0)) return ray.origin;
    return ray.origin + ray.direction * ((-engine::Dot(ray.origin, plane.normal) - plane.distance) / slope);
}

engine::Vector3 Math::ScreenPointToWorldPointOnPlane(engine::Vector2 screenPoint, engine::Plane plane,
                                                     const engine::Camera& camera) {
    engine::Vector3 origin = camera.ScreenToWorld(screenPoint);
    origin.z = camera.Object().Position().z;
    return PlaneRayIntersection(plane, {origin, {0, 0, 1}});
}

engine::Vector2 Math::WorldPointToScreenSpace(engine::Vector3 worldPoint) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? camera->WorldToScreen(worldPoint) : engine::Vector2{};
}

bool Math::WorldPointInViewport(engine::Vector3 worldPoint) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return false;
    const engine::Vector2 point = camera->WorldToViewport(worldPoint);
    return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1;
}

engine::Quaternion Math::LookRotation(engine::Vector3 look, engine::Vector3 eye) {
    const engine::Vector3 forward = engine::Normalized(look - eye);
    const float yaw = std::atan2(forward.x, forward.z);
    const float pitch = -std::asin(std::clamp(forward.y, -1.0f, 1.0f));
    return engine::Quaternion::FromEuler({pitch * kRadiansToDegrees, yaw * kRadiansToDegrees, 0});
}

float Math::EaseInCirc(float start, float end, float value) {
    return start - (end - start) * (std::sqrt(1 - value * value) - 1);
}

}  // namespace game
