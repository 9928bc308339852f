#pragma once

#include "engine/widgets/ProgressBar.h"

namespace engine {

// A progress bar that the player sets by pressing it or dragging its thumb.
class Slider : public ProgressBar {
  public:
    OptionalRef<SceneObject> thumb;
    DESCRIBE(Slider, ProgressBar, thumb)

    Slider() { isTouchable = true; }

    Handler<> onDragFinished;

  protected:
    void OnPress(bool isPressed) override;
    void OnDrag(Vector2 way) override;
    bool TakesDrags() const override { return true; }
    void Arrange() override;

    // The share of its length at which the finger is.
    float TouchedShare() const;
};

}  // namespace engine
