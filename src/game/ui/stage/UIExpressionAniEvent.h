#pragma once

#include "engine/motion/Animator.h"
#include "game/flow/UIEvents.h"
#include "game/tables/BlockTables.h"

namespace game {

// The face that the player's avatar makes to the course of the stage. The animator has a state for each, in
// small letters, and several for good and bad ones.
class UIExpressionAniEvent final : public engine::Component {
  public:
    engine::Ref<engine::Animator> mAni;
    DESCRIBE(UIExpressionAniEvent, engine::Component, mAni)

    void SetLimitValue();    // of the stage that begins
    void IdeleAniCheck();    // the moves or seconds left have changed
    void CheckExpression();  // a move is over that earned no praise
    void ExpressionCompliment(ComplimentType type);
    void ChangeExpression(ExpressionAni expression);  // only to a higher one
    ExpressionAni CurrentState() const { return mCurState; }

  protected:
    void OnCreated() override;

  private:
    void OnExpression(const ExpressionData& data) { ChangeExpression(data.mExpression); }
    void SetExpressionState(ExpressionAni expression);

    ExpressionAni mCurState = ExpressionAni::IDLE;
    bool mIsProgressActionRun = false;   // since the last move
    int mIdeleBad1 = 0, mIdeleBad2 = 0;  // from here down it worries; hundredths of a move or second
};

}  // namespace game
