#pragma once

#include "engine/core/Math.h"

namespace engine {

class Camera;
class DrawList;

// Everything that a widget needs to draw itself.
struct Brush {
    DrawList& list;
    const Camera& camera;
    Color color;  // the widget's own, with the alpha of all above it
};

}  // namespace engine
