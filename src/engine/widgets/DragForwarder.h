#pragma once

#include "engine/core/Ref.h"
#include "engine/widgets/TouchArea.h"

namespace engine {

class ScrollView;

// Passes the drags of its object to a scroll view that is not the nearest above it.
class DragForwarder : public TouchArea {
  public:
    Ref<ScrollView> scrollView;
    DESCRIBE(DragForwarder, TouchArea, scrollView)

  protected:
    void OnPress(bool isPressed) override;
    void OnDisabled() override;
    void OnDrag(Vector2 way) override;
    void OnWheel(float notches) override;
    void OnPan(Vector2 way) override;
    bool TakesDrags() const override { return true; }
};

}  // namespace engine
