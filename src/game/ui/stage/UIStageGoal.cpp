#include "game/ui/stage/UIStageGoal.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/windows/UIExtension.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStageGoal> kClass;

}  // namespace

void UIStageGoal::SetInfo(const GoalCondition& condition) {
    Object().SetActive(true);
    UIExtension::SetSprite(mIcon.Get(), condition.mIconName);
    UIExtension::SetText(mCount.Get(), std::to_string(condition.mCount));
    mLabelTabel->Reposition();
}

}  // namespace game
