#include "engine/widgets/TextureWidget.h"

#include "engine/core/SceneObject.h"
#include "engine/render/DrawList.h"
#include "engine/widgets/Brush.h"

namespace engine {

Vector2 TextureWidget::Size() const {
    if (!texture || (size.x > 0 && size.y > 0)) return size;
    return {size.x > 0 ? size.x : static_cast<float>(texture->Width()) * part.width,
            size.y > 0 ? size.y : static_cast<float>(texture->Height()) * part.height};
}

void TextureWidget::Draw(const Brush& brush) {
    const Rect box = Box();
    const Matrix& place = Object().WorldMatrix();
    const Vector3 corner = place.TransformPoint({box.x, box.y, 0});
    brush.list.Use(texture, GetMaterial());
    brush.list.AddQuad({corner.x, corner.y}, Vector2{place.axisX.x, place.axisX.y} * box.width,
                       Vector2{place.axisY.x, place.axisY.y} * box.height, part,
                       brush.list.Pack(brush.color));
}

}  // namespace engine
