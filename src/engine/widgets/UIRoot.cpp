#include "engine/widgets/UIRoot.h"

#include <algorithm>

#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Layers.h"
#include "engine/widgets/UICamera.h"

namespace engine {
namespace {

constexpr int kLayerCount = 4;
constexpr float kNotch = 100;  // design units; only screens taller than the design have one

}  // namespace

UIRoot& UIRoot::Create() {
    return SceneObject::Create("UI Root").AddComponent<UIRoot>();
}

void UIRoot::OnCreated() {
    SceneObject& root = Object();
    root.SetLocalScale(Vector3{1, 1, 1} * kDesignUnit);
    const int layer = LayerNumber("UI");
    root.SetLayer(layer);
    SceneObject& eye = SceneObject::Create("Camera", &root);
    eye.SetLayer(layer);
    auto& camera = eye.AddComponent<Camera>();
    camera.keepsWidth = true;
    camera.layerMask = LayerBit(layer);
    mCamera = &eye.AddComponent<UICamera>();
    for (int i = 0; i < kLayerCount; ++i) {
        SceneObject::Create(std::string(SortingLayerName(i)), &root).SetLayer(layer);
    }
    root.SurviveScenes();
}

SceneObject& UIRoot::LayerRoot(int sortingLayer) const {
    return *Object().FindChild(SortingLayerName(std::clamp(sortingLayer, 0, kLayerCount - 1)));
}

Rect UIRoot::SafeArea() {
    const Vector2 screen = ScreenSize();
    const float perPixel = std::max(kDesignSize.x / screen.x, kDesignSize.y / screen.y);
    const float width = screen.x * perPixel, height = screen.y * perPixel;
    const float notch = std::min((height - kDesignSize.y) / 2, kNotch);
    return {-width / 2 * kDesignUnit, -height / 2 * kDesignUnit, width * kDesignUnit,
            (height - notch) * kDesignUnit};
}

}  // namespace engine
