#include "engine/render/TextRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"
#include "engine/render/Camera.h"

namespace engine {

Vector2 TextRenderer::Size() const {
    mLayout.Set(text, style);
    return mLayout.Size();
}

Rect TextRenderer::WorldBounds() const {
    const Vector2 size = Size();
    return BoundsOf(Object().WorldMatrix(), {-anchor.x * size.x, -anchor.y * size.y, size.x, size.y});
}

void TextRenderer::Draw(DrawList& list, const Camera& camera) {
    if (text.empty()) return;
    mLayout.Set(text, style);
    const Matrix& place = Object().WorldMatrix();
    mLayout.Draw(list, FirstMaterial(), place, anchor, camera.PixelsPerDesignUnit(), color,
                 Camera::ScaleOf(place));
}

}  // namespace engine
