#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/motion/Tween.h"
#include "game/board/IPuzzleScreen.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {

class GoalSlot;

// What stands around the boards of a stage: goals, moves and score.
class StageScreen final : public engine::Component, public IPuzzleScreen {
  public:
    engine::Ref<engine::SceneObject> mTop;  // hangs from the upper edge of the screen
    engine::Ref<engine::SceneObject> mGoals;
    engine::Ref<engine::SceneObject> mStars;
    engine::Ref<engine::TextRenderer> mMoves;
    engine::Ref<engine::TextRenderer> mScore;
    engine::Ref<engine::SpriteRenderer> mScoreFill;
    DESCRIBE(StageScreen, engine::Component, mTop, mGoals, mStars, mMoves, mScore, mScoreFill)

    void InitLevel(const StageTableBase& stage, const StageMapTable& mapTable,
                   std::span<CollectBlockGoal* const> goals) override;
    void SetLimit(int amount) override;
    void SetPhase(int /*phaseNum*/) override {}
    void SetScore(int score) override;
    bool SetGoalElement(const Tile& tile) override;
    void SetCompliment(int /*consecutiveCount*/) override {}
    void UpdateGoals(const GameState& state) override;
    IGoalElement* GetGoalElement(int collect) override;
    void ShowAwardSpecialSkipBtn(bool /*isShow*/) override {}
    void ShowStageFinishFrame(bool isShow, engine::Callback callback) override;

  protected:
    void OnLateUpdate() override;

  private:
    GoalSlot* FindSlot(int collect) const;
    void ShowFill(float score);
    void ShowStars();

    std::vector<engine::Ref<GoalSlot>> mSlots;
    std::vector<int> mStarScore;
    std::vector<engine::Ref<engine::SpriteRenderer>> mStarIcons;
    float mShownScore = 0;
    engine::TweenHandle mCounting;
};

}  // namespace game
