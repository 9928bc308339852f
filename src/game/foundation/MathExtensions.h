#pragma once

#include "engine/core/Math.h"
#include "engine/core/Random.h"

namespace engine {
class SceneObject;
}

namespace game {

inline float ToSqrMag(float f) {
    return f * f;
}

int ToPercentage(float f);   // whole percent, rounded down
int ToPercentage2(float f);  // whole per mille, rounded down
inline float ToFloatPercentage(float f) {
    return f * 100;
}
inline float ToPercentage01(float from) {
    return from * 0.01f;
}

// Chances in percent, the forms with a 2 in per mille. A chance of 0 uses no random number.
bool ToRandomProb(int c, engine::Random& random);
bool ToRandomProb2(int c, engine::Random& random);
inline bool ToRandomProb(float p, engine::Random& random) {
    return ToRandomProb(ToPercentage(p), random);
}
inline bool ToRandomProb2(float p, engine::Random& random) {
    return ToRandomProb2(ToPercentage2(p), random);
}

template <class T>
T ToRandomCase(int from, T succ, T faile, engine::Random& random) {
    return ToRandomProb(from, random) ? succ : faile;
}
template <class T>
T ToRandomCase2(int from, T succ, T faile, engine::Random& random) {
    return ToRandomProb2(from, random) ? succ : faile;
}

// `value` times a random factor, rounded down; 0 uses no random number.
int ToRandomMul(int value, float min, float max, engine::Random& random);
// A point near `v`: x is drawn first, then z; y stays.
engine::Vector3 ToRandom(engine::Vector3 v, float range, engine::Random& random);

engine::Vector3 AddLength(engine::Vector3 v, float size);
// `lineVec` is a unit vector.
engine::Vector3 ProjectOnLine(engine::Vector3 from, engine::Vector3 linePoint, engine::Vector3 lineVec);
float ToAngle(engine::Vector3 from, engine::Vector3 to);  // degrees between unit vectors

inline engine::Vector3 ToXZ(engine::Vector3 v) {
    return {v.x, 0, v.z};
}
inline engine::Vector3 ToXY(engine::Vector3 v) {
    return {v.x, v.y, 0};
}
inline engine::Vector2 ToXZVec2(engine::Vector3 v) {
    return {v.x, v.z};
}
engine::Vector3 NormalizedXZ(engine::Vector3 v);

inline engine::Vector3 ToRotationVector(engine::Quaternion rotation, engine::Vector3 v) {
    return Rotate(rotation, v);
}
// From the object's space into the world's, its scale left out.
engine::Vector3 ToTransformVector(const engine::SceneObject& transform, engine::Vector3 v);
// From the world's space into the object's; without an object the position stays.
engine::Vector3 MultiplyPosition(const engine::SceneObject* transform, engine::Vector3 position);

inline float Distance(engine::Vector3 a, engine::Vector3 b) {
    return engine::Length(a - b);
}
inline float Distance(engine::Vector2 a, engine::Vector2 b) {
    return engine::Length(a - b);
}

}  // namespace game
