#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "game/content/ObjectPool.h"

namespace game {

class IGoalElement;
class Tile;

// The layer on which the icons of collected blocks fly to their goals. They leave one after another, so that
// each of them is seen.
class UIGoalPanel final : public engine::Component {
  public:
    DESCRIBE(UIGoalPanel, engine::Component)

    void Initialize();                         // at each start of a stage
    bool AttachGoalElement(const Tile& tile);  // false when no goal takes it
    static IGoalElement* GetGoalElement(const Tile& tile);

  protected:
    void OnCreated() override;

  private:
    float TakeTurn();  // seconds until the next icon may leave

    engine::Ref<engine::SceneObject> mRootNode;  // parent of the flying icons
    engine::Ref<ObjectPool> mObjectPool;
    engine::Nanoseconds mNextTurn = 0;
};

}  // namespace game
