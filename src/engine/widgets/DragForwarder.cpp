#include "engine/widgets/DragForwarder.h"

#include "engine/widgets/ScrollView.h"

namespace engine {

void DragForwarder::OnPress(bool isPressed) {
    if (scrollView) scrollView->Press(isPressed);
}

void DragForwarder::OnDisabled() {
    if (scrollView) scrollView->Press(false);
}

void DragForwarder::OnDrag(Vector2 way) {
    if (scrollView) scrollView->Drag(way);
}

void DragForwarder::OnWheel(float notches) {
    if (scrollView) scrollView->Wheel(notches);
}

void DragForwarder::OnPan(Vector2 way) {
    if (scrollView) scrollView->Pan(way);
}

}  // namespace engine
