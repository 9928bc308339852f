#include "engine/render/SpriteRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"
#include "engine/render/DrawList.h"

namespace engine {

Vector2 SpriteRenderer::Size() const {
    if (!sprite) return {};
    return mode == SpriteMode::Sliced || mode == SpriteMode::Tiled ? size : sprite->size;
}

Rect SpriteRenderer::WorldBounds() const {
    const Vector2 drawn = Size();
    const Vector2 pivot = sprite ? sprite->pivot : Vector2{};
    return BoundsOf(Object().WorldMatrix(), {-pivot.x * drawn.x, -pivot.y * drawn.y, drawn.x, drawn.y});
}

void SpriteRenderer::Draw(DrawList& list, const Camera&) {
    if (!sprite) return;
    list.Use(sprite->texture, FirstMaterial());
    const std::uint32_t packed = list.Pack(color);
    const Matrix& place = Object().WorldMatrix();
    if (mode != SpriteMode::Simple) {
        return DrawSprite(list, *sprite, {mode, size, flipX, flipY, fill, fillDirection}, place, packed);
    }

    // Most sprites are simple, so they take a short cut.
    const Rect& picture = sprite->trimmed;
    const Vector2 whole = sprite->size, pivot = sprite->pivot;
    const float signX = flipX ? -1.0f : 1.0f, signY = flipY ? -1.0f : 1.0f;
    const float left = (picture.x - pivot.x * whole.x) * signX;
    const float bottom = (picture.y - pivot.y * whole.y) * signY;
    const Vector2 axisX{place.axisX.x, place.axisX.y}, axisY{place.axisY.x, place.axisY.y};
    const Vector2 corner = Vector2{place.origin.x, place.origin.y} + axisX * left + axisY * bottom;
    const Vector2 width = axisX * (picture.width * signX);
    Vector2 height = axisY * (picture.height * signY);
    Rect uv = sprite->uv;
    if (corner.y + height.y > ceiling) {
        const float shown = (ceiling - corner.y) / height.y;
        if (shown <= 0) return;
        height = height * shown;
        uv.height *= shown;
    }
    list.AddQuad(corner, width, height, uv, packed);
}

}  // namespace engine
