#include "engine/render/SpriteRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"

namespace engine {

void SpriteRenderer::OnCreated() {
    if (!sprite && !spriteName.empty() && SpriteSource::Exists()) {
        sprite = SpriteSource::Get().FindSprite(spriteName);
    }
}

Vector2 SpriteRenderer::Size() const {
    if (!sprite) return {};
    return mode == SpriteMode::Sliced || mode == SpriteMode::Tiled ? size : sprite->size;
}

Rect SpriteRenderer::WorldBounds() const {
    const Vector2 drawn = Size();
    const Vector2 pivot = sprite ? sprite->pivot : Vector2{};
    return BoundsOf(Object().WorldMatrix(), {-pivot.x * drawn.x, -pivot.y * drawn.y, drawn.x, drawn.y});
}

void SpriteRenderer::Draw(DrawList&, const Camera&) {}

}  // namespace engine
