#pragma once

#include "engine/core/Component.h"

namespace game {

// Keeps the picture on its object as large as it was made, or larger where the screen is wider or taller than
// it, so that no edge of it is ever seen. A screen so wide that little of it would be left shows it whole, in
// front of what is around.
class UICoverScreen final : public engine::Component {
  public:
    float fixedHeight = 0;  // from its middle: what stands there stays in place on a wider screen
    engine::OptionalRef<engine::SceneObject> mAround;
    DESCRIBE(UICoverScreen, engine::Component, fixedHeight, mAround)

  protected:
    void OnUpdate() override;
};

}  // namespace game
