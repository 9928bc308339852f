#include "engine/widgets/CenterOnChild.h"

#include <algorithm>

#include "engine/widgets/Panel.h"
#include "engine/widgets/PanelSpring.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UICamera.h"

namespace engine {

void CenterOnChild::OnEnabled() {
    FindView();
}

ScrollView* CenterOnChild::FindView() {
    if (!mView) {
        mView = Object().GetComponentInParent<ScrollView>();
        if (mView) mView->centerOnChild = this;
    }
    return mView.Get();
}

SceneObject* CenterOnChild::NearestTo(Vector3 worldPoint) const {
    SceneObject* nearest = nullptr;
    float least = 0;
    for (SceneObject* child : Object().Children()) {
        if (!child->IsActive()) continue;
        const Vector3 way = child->Position() - worldPoint;
        const float distance = Dot(way, way);
        if (!nearest || distance < least) {
            nearest = child;
            least = distance;
        }
    }
    return nearest;
}

float CenterOnChild::SwipeLength() const {
    const Pointer* touch = UICamera::CurrentTouch();
    if (!touch || !mView) return 0;
    return mView->movement == ScrollMovement::Vertical ? -touch->total.y : touch->total.x;
}

SceneObject* CenterOnChild::Neighbour(int step) const {
    std::vector<SceneObject*> shown = Object().Children();
    std::erase_if(shown, [](const SceneObject* child) { return !child->IsActive(); });
    const auto centered = std::ranges::find(shown, mCentered.Get());
    if (centered == shown.end()) return nullptr;
    const std::ptrdiff_t index = centered - shown.begin() + step;
    return index >= 0 && index < std::ssize(shown) ? shown[static_cast<std::size_t>(index)] : *centered;
}

void CenterOnChild::Recenter() {
    ScrollView* view = FindView();
    if (!view) return;
    const Vector2 way = view->CoastingWay();
    const Vector3 rest = view->Object().WorldMatrix().TransformVector({way.x, way.y, 0});
    SceneObject* child = NearestTo(view->GetPanel().WorldCenter() - rest);
    const float swipe = SwipeLength();
    if (nextPageThreshold > 0 && mCentered && (swipe > nextPageThreshold || swipe < -nextPageThreshold)) {
        if (SceneObject* next = Neighbour(swipe > 0 ? -1 : 1)) child = next;
    }
    if (child) CenterOn(*child);
}

void CenterOnChild::CenterOn(SceneObject& child) {
    ScrollView* view = FindView();
    if (!view) return;
    SceneObject& panel = view->Object();
    const Vector3 way = panel.ToLocal(view->GetPanel().WorldCenter()) - panel.ToLocal(child.Position());
    const Vector3 allowed{view->movement == ScrollMovement::Vertical ? 0 : way.x,
                          view->movement == ScrollMovement::Horizontal ? 0 : way.y, 0};
    PanelSpring::Begin(panel, panel.LocalPosition() + allowed, springStrength);
    mCentered = &child;
    onCenter(&child);
}

}  // namespace engine
