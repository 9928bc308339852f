#include "game/foundation/MathExtensions.h"

#include <algorithm>
#include <cmath>

#include "engine/core/SceneObject.h"

namespace game {
namespace {

bool Rolls(int chance, int whole, engine::Random& random) {
    return chance != 0 && random.Range(1, whole + 1) <= chance;
}

}  // namespace

int ToPercentage(float f) {
    return static_cast<int>(std::floor(f * 100));
}
int ToPercentage2(float f) {
    return static_cast<int>(std::floor(f * 1000));
}

bool ToRandomProb(int c, engine::Random& random) {
    return Rolls(c, 100, random);
}
bool ToRandomProb2(int c, engine::Random& random) {
    return Rolls(c, 1000, random);
}

int ToRandomMul(int value, float min, float max, engine::Random& random) {
    return value == 0 ? 0 : static_cast<int>(std::floor(random.Range(min, max) * static_cast<float>(value)));
}

engine::Vector3 ToRandom(engine::Vector3 v, float range, engine::Random& random) {
    const float x = random.Range(v.x - range, v.x + range);
    const float z = random.Range(v.z - range, v.z + range);
    return {x, v.y, z};
}

engine::Vector3 AddLength(engine::Vector3 v, float size) {
    return engine::Normalized(v) * (engine::Length(v) + size);
}

engine::Vector3 ProjectOnLine(engine::Vector3 from, engine::Vector3 linePoint, engine::Vector3 lineVec) {
    return linePoint + lineVec * engine::Dot(from - linePoint, lineVec);
}

float ToAngle(engine::Vector3 from, engine::Vector3 to) {
    return std::acos(std::clamp(engine::Dot(from, to), -1.0f, 1.0f)) / engine::kDegreesToRadians;
}

engine::Vector3 NormalizedXZ(engine::Vector3 v) {
    return engine::Normalized(ToXZ(v));
}

engine::Vector3 ToTransformVector(const engine::SceneObject& transform, engine::Vector3 v) {
    return Rotate(transform.Rotation(), v) + transform.Position();
}

engine::Vector3 MultiplyPosition(const engine::SceneObject* transform, engine::Vector3 position) {
    return transform ? transform->ToLocal(position) : position;
}

}  // namespace game
