#pragma once

namespace engine {
class SceneObject;
class UICamera;
}  // namespace engine

namespace game {

// Finds the root of all windows, which outlives every scene. Null before it is made.
class UIRootDontDestory {
  public:
    static engine::SceneObject* GetTransform();
    static float GetScale();  // 1 without a root
    static engine::UICamera* GetUIMainCamera();
};

}  // namespace game
