#include "game/windows/widgets/UICustomToggleObject.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UICustomToggleObject, UICustomToggleObject3> kClasses;

}  // namespace

void UICustomToggleObject::Set(const Objects& objects, bool shown) {
    for (const engine::Ref<engine::SceneObject>& object : objects) {
        if (object) object->SetActive(shown);
    }
}

void UICustomToggleObject::SetToggleActive(bool isActive) {
    mIsActive = isActive;
    ToggleObjectSetting();
}

void UICustomToggleObject::ToggleObjectSetting() {
    Set(mActivate, mIsActive);
    Set(mDeactivate, !mIsActive);
}

void UICustomToggleObject3::SetToggleComplete(bool isComplete) {
    mIsComplete = isComplete;
    ToggleObjectSetting();
}

void UICustomToggleObject3::ToggleObjectSetting() {
    Set(mComplete, mIsComplete);
    Set(mActivate, !mIsComplete && mIsActive);
    Set(mDeactivate, !mIsComplete && !mIsActive);
}

}  // namespace game
