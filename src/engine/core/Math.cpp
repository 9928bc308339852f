#include "engine/core/Math.h"

#include <algorithm>

namespace engine {

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    const auto turn = [](float angle) { return angle * kDegreesToRadians * 0.5f; };
    const Quaternion aboutX{std::sin(turn(degrees.x)), 0, 0, std::cos(turn(degrees.x))};
    const Quaternion aboutY{0, std::sin(turn(degrees.y)), 0, std::cos(turn(degrees.y))};
    const Quaternion aboutZ{0, 0, std::sin(turn(degrees.z)), std::cos(turn(degrees.z))};
    return aboutY * aboutX * aboutZ;
}

Vector3 Quaternion::ToEuler() const {
    const Vector3 axisX = Rotate(*this, {1, 0, 0});
    const Vector3 axisY = Rotate(*this, {0, 1, 0});
    const Vector3 axisZ = Rotate(*this, {0, 0, 1});
    const float sinX = std::clamp(-axisZ.y, -1.0f, 1.0f);
    Vector3 radians;
    radians.x = std::asin(sinX);
    if (std::abs(sinX) < 0.99999f) {
        radians.y = std::atan2(axisZ.x, axisZ.z);
        radians.z = std::atan2(axisX.y, axisY.y);
    } else {  // looking straight up or down: the turn about y can't be told from the one about z
        radians.z = std::atan2(-axisY.x, axisX.x);
    }
    const auto degrees = [](float angle) {
        const float value = angle / kDegreesToRadians;
        return value < 0 ? value + 360 : value;
    };
    return {degrees(radians.x), degrees(radians.y), degrees(radians.z)};
}

Vector3 Rotate(Quaternion q, Vector3 v) {
    const Vector3 u{q.x, q.y, q.z};
    const Vector3 t = Cross(u, v) * 2;
    return v + t * q.w + Cross(u, t);
}

Matrix Matrix::FromPlacement(Vector3 position, Quaternion rotation, Vector3 scale) {
    if (rotation == Quaternion{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    return {Rotate(rotation, {scale.x, 0, 0}), Rotate(rotation, {0, scale.y, 0}),
            Rotate(rotation, {0, 0, scale.z}), position};
}

Matrix Matrix::Inverse() const {
    const Vector3 crossYZ = Cross(axisY, axisZ);
    const float determinant = Dot(axisX, crossYZ);
    if (determinant == 0) return {{}, {}, {}, {}};
    const float scale = 1 / determinant;
    const Vector3 rowX = crossYZ * scale;
    const Vector3 rowY = Cross(axisZ, axisX) * scale;
    const Vector3 rowZ = Cross(axisX, axisY) * scale;
    Matrix result{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
    result.origin = result.TransformVector(origin) * -1;
    return result;
}

}  // namespace engine
