#include "engine/render/Picking.h"

#include <algorithm>
#include <cmath>

#include "engine/core/SceneObject.h"
#include "engine/render/Bounds.h"
#include "engine/render/Camera.h"

namespace engine {
namespace {

PickBox* sFirst = nullptr;
PickBox* sLast = nullptr;

}  // namespace

PickBox::PickBox() : mPrevious(sLast) {
    (sLast ? sLast->mNext : sFirst) = this;
    sLast = this;
}

PickBox::~PickBox() {
    (mPrevious ? mPrevious->mNext : sFirst) = mNext;
    (mNext ? mNext->mPrevious : sLast) = mPrevious;
}

std::optional<Vector2> PointOn(const SceneObject& object, Vector3 worldPoint) {
    const Matrix& place = object.WorldMatrix();
    if (Cross(place.axisX, place.axisY) == Vector3{}) return std::nullopt;
    const Vector3 point = object.ToLocal(worldPoint);
    return Vector2{point.x, point.y};
}

bool PickBox::Contains(Vector3 worldPoint) const {
    const std::optional<Vector2> point = PointOn(Object(), worldPoint);
    return point && std::abs(point->x - center.x) * 2 <= size.x &&
           std::abs(point->y - center.y) * 2 <= size.y;
}

Rect PickBox::WorldBounds() const {
    return BoundsOf(Object().WorldMatrix(), {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y});
}

std::vector<PickBox*> Pick(const Camera& camera, Vector2 screenPoint, int layer) {
    const Vector3 point = camera.ScreenToWorld(screenPoint);
    std::vector<PickBox*> found;
    for (PickBox* box = sFirst; box; box = box->mNext) {
        if (box->Object().Layer() == (layer & 31) && box->IsActive() && box->Contains(point))
            found.push_back(box);
    }
    return found;
}

}  // namespace engine
