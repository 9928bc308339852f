#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

// Flies by itself, in the fixed steps of game time, after all hooks of a step: whoever steers it does so
// there. Places, speeds and angles are those of the world, in units and degrees. It is switched on by what
// moves it and off as soon as it rests.
class Body final : public Component {
  public:
    DESCRIBE(Body, Component)

    Vector2 Position() const;
    Vector2 Up() const;  // where its nose points
    void SetVelocity(Vector2 velocity);
    void SetAngularVelocity(float degrees);
    // Where the next step ends, whatever the speed.
    void MovePosition(Vector2 position);
    void MoveRotation(float degrees);
    // Rests at its parent's origin, neither turned nor scaled.
    void Reset();

  protected:
    void OnFixedStep() override;
    void OnUpdate() override;
    int UpdateOrder() const override { return 1000; }

  private:
    void Show(Vector2 position);

    Vector2 mVelocity{};
    float mAngularVelocity = 0;
    std::optional<Vector2> mNextPosition;
    std::optional<float> mNextRotation;
    Vector2 mStepPosition{}, mShownPosition{};
};

}  // namespace engine
