#include "engine/widgets/Slider.h"

#include <algorithm>

#include "engine/core/SceneObject.h"
#include "engine/widgets/UICamera.h"

namespace engine {

float Slider::TouchedShare() const {
    const std::optional<Vector2> point = UICamera::TouchedPoint(Object());
    const Widget* widget = Object().GetComponent<Widget>();
    if (!point || !widget) return value;
    const Rect box = widget->Box();
    const float share = isVertical ? (point->y - box.y) / box.height : (point->x - box.x) / box.width;
    return std::clamp(share, 0.0f, 1.0f);
}

void Slider::OnPress(bool isPressed) {
    isPressed ? SetValue(TouchedShare()) : onDragFinished();
}

void Slider::OnDrag(Vector2) {
    SetValue(TouchedShare());
}

void Slider::Arrange() {
    ProgressBar::Arrange();
    const Widget* widget = Object().GetComponent<Widget>();
    if (!thumb || !widget) return;
    const Rect box = widget->Box();
    Vector3 place = thumb->LocalPosition();
    (isVertical ? place.y : place.x) =
        isVertical ? box.y + box.height * ShownValue() : box.x + box.width * ShownValue();
    thumb->SetLocalPosition(place);
}

}  // namespace engine
