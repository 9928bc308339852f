#pragma once

#include "engine/motion/Animator.h"
#include "game/flow/UIEvents.h"
#include "game/tables/BlockTables.h"

namespace game {

// The faces that the player's avatar makes as the stage goes on. The animator's states are named after them,
// in lower case; GOOD and BAD have several, with a number.
class UIExpressionAniEvent final : public engine::Component {
  public:
    engine::Ref<engine::Animator> mAni;
    DESCRIBE(UIExpressionAniEvent, engine::Component, mAni)

    void SetLimitValue();    // takes the limit of the stage that begins
    void IdeleAniCheck();    // call it when the moves or seconds left have changed
    void CheckExpression();  // call it after a move without praise
    void ExpressionCompliment(ComplimentType type);
    void ChangeExpression(ExpressionAni expression);  // only to one that comes later in the enum
    ExpressionAni CurrentState() const { return mCurState; }

  protected:
    void OnCreated() override;

  private:
    void OnExpression(const ExpressionData& data) { ChangeExpression(data.mExpression); }
    void SetExpressionState(ExpressionAni expression);

    ExpressionAni mCurState = ExpressionAni::IDLE;
    bool mIsProgressActionRun = false;   // a goal has come nearer since the last move without praise
    int mIdeleBad1 = 0, mIdeleBad2 = 0;  // the avatar worries at this limit and below; in hundredths
};

}  // namespace game
