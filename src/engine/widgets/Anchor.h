#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Layout.h"

namespace engine {

// Places its object, and sizes its widget, by the sides of another: each side is a fraction of the way across
// and so many units more.
//
//     "Anchor": { "top": [1, -40] }                       // 40 below the upper edge
//     "Anchor": { "left": [0, 20], "right": [1, -20] }    // as wide, but for 20 on each side
class Anchor : public Component, private Layout {
  public:
    // Its widget or its panel's region; none: the part of the screen that is surely seen.
    OptionalRef<SceneObject> target;
    std::optional<Vector2> left, right, top, bottom;
    // And again when the screen changes, if that is what it holds on to. Else in every frame: nothing else
    // can move it then, only what lies below it.
    bool runsOnce = true;
    DESCRIBE(Anchor, Component, target, left, right, top, bottom, runsOnce)

    Anchor() : Layout(*this, Turn::Anchors) {}

    void Apply();

  private:
    void Arrange() override;

    std::optional<Vector2> mScreen;  // that it has run for
};

}  // namespace engine
