#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

// Shows how a level ended until the player touches the screen.
class StageEnd final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mPanel;
    engine::Ref<engine::SceneObject> mStars;
    engine::Ref<engine::SpriteRenderer> mOn;
    DESCRIBE(StageEnd, engine::Component, mPanel, mStars, mOn)

    engine::Routine Show(int stars);  // none: the level was lost

  private:
    void Open();
    void WinStar(engine::SpriteRenderer& star);
};

}  // namespace game
