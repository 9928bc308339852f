#include "game/ui/stage/UIStageGoal.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageGoal> kClass;

}  // namespace

void UIStageGoal::SetInfo(const GoalCondition& condition) {
    Object().SetActive(true);
    mIcon->SetSprite(condition.mIconName);
    mCount->text = std::to_string(condition.mCount);
    mLabelTabel->Reposition();
}

}  // namespace game
