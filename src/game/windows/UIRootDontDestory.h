#pragma once

namespace engine {
class SceneObject;
class UICamera;
}  // namespace engine

namespace game {

// The root of all windows, which outlives every scene, for those who don't hold it. None before it is made.
class UIRootDontDestory {
  public:
    static engine::SceneObject* GetTransform();
    static float GetScale();  // 1 without a root
    static engine::UICamera* GetUIMainCamera();
};

}  // namespace game
