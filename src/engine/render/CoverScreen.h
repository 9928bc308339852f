#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

// Keeps the sprite on its object as large as it was made, or larger where the screen is wider or taller than
// the picture, so that no edge of it is ever seen.
class CoverScreen final : public Component {
  public:
    DESCRIBE(CoverScreen, Component)

  protected:
    void OnCreated() override;
    void OnUpdate() override;

  private:
    Vector3 mUsualScale{};
};

}  // namespace engine
