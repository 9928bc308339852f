#include "game/windows/widgets/UIAbleAni.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/media/SoundManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAbleAni> kClass;

}  // namespace

void UIAbleAni::OnCreated() {
    if (!mParentBaseWindow) mParentBaseWindow = Object().GetComponentInParent<UIBaseWindow>();
}

void UIAbleAni::PlaySound(int index) {
    SoundManager::Instance()->PlaySound(index);
}

void UIAbleAni::EnableAniEnd() {
    if (mParentBaseWindow) mParentBaseWindow->OnEndOpenAni();
}

void UIAbleAni::CloseAction() {
    if (mParentBaseWindow) mParentBaseWindow->InActive();
}

}  // namespace game
