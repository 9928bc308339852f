#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

// A coloured light that can be faded and switched off. Pictures bring their own shading, so it brightens
// nothing by itself: other code may read its colour.
class Light final : public Component {
  public:
    Color color{};
    DESCRIBE(Light, Component, color)
};

}  // namespace engine
