#include "engine/render/CoverScreen.h"

#include <algorithm>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Layers.h"
#include "engine/render/SpriteRenderer.h"

namespace engine {

void CoverScreen::OnCreated() {
    mUsualScale = Object().LocalScale();
}

void CoverScreen::OnUpdate() {
    const auto* sprite = Object().GetComponent<SpriteRenderer>();
    const auto camera = std::ranges::find_if(Camera::All(), [this](const Camera* seeing) {
        return seeing->IsActive() && seeing->layerMask & LayerBit(Object().Layer());
    });
    if (!sprite || !sprite->sprite || camera == Camera::All().end()) return;
    const Rect seen = sprite->WorldBounds();
    const float grown = Object().LocalScale().x / mUsualScale.x;
    const float height = 2 * (*camera)->HalfHeight(), width = height * (*camera)->Aspect();
    const float needed = std::max({1.0f, width / seen.width * grown, height / seen.height * grown});
    if (!NearlyEqual(needed, grown, 1e-4f)) Object().SetLocalScale(mUsualScale * needed);
}

}  // namespace engine
