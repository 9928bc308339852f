#pragma once

#include "engine/core/Component.h"
#include "engine/motion/Tween.h"
#include "engine/render/Sprite.h"
#include "game/stage/GoalElement.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {

// A goal as the player sees it: what to collect and how many are missing.
class GoalSlot final : public engine::Component, public IGoalElement {
  public:
    engine::Ref<engine::SpriteRenderer> mIcon;
    engine::Ref<engine::TextRenderer> mCount;
    engine::Ref<engine::SceneObject> mTick;
    DESCRIBE(GoalSlot, engine::Component, mIcon, mCount, mTick)

    bool IsGoalCollect(int collect) const override { return mGoal.IsGoalCollect(collect); }
    void Fill(Goal* goal) override;
    void UpdateGoal(const GameState& state) override;
    void SetCollectAmount(int collectCount) override;
    engine::Vector3 GetGoalPosition() const override;

    bool IsCompleted() const { return mGoal.IsCompleted; }
    void Pulse();  // something has arrived

  private:
    void Show();

    GoalElement mGoal;
    engine::TweenHandle mPulse;
};

}  // namespace game
