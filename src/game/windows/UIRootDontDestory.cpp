#include "game/windows/UIRootDontDestory.h"

#include "engine/core/Runtime.h"
#include "engine/widgets/UIRoot.h"

namespace game {
namespace {

const engine::UIRoot* Root() {
    return engine::Runtime::Get().scenes.FindComponent<engine::UIRoot>();
}

}  // namespace

engine::SceneObject* UIRootDontDestory::GetTransform() {
    const engine::UIRoot* root = Root();
    return root ? &root->Object() : nullptr;
}

float UIRootDontDestory::GetScale() {
    const engine::SceneObject* root = GetTransform();
    return root ? root->LocalScale().x : 1;
}

engine::UICamera* UIRootDontDestory::GetUIMainCamera() {
    const engine::UIRoot* root = Root();
    return root ? &root->GetCamera() : nullptr;
}

}  // namespace game
