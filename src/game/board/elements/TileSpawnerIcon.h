#pragma once

#include "engine/core/Component.h"

namespace game {

class TileSpawner;

// Shows over a cell which block comes out of it.
class TileSpawnerIcon final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mIconAnchor;
    DESCRIBE(TileSpawnerIcon, engine::Component, mIconAnchor)

    void Initialize(const TileSpawner& tileSpawner, int blockID);
    engine::SceneObject* CreateBlockIconObject(int blockID);  // for display only; none without a picture
    void Destroy();

  private:
    engine::Ref<engine::SceneObject> mIconObject;
};

// Marks the picture of a goal post.
class TileGoalPostIcon final : public engine::Component {
  public:
    DESCRIBE(TileGoalPostIcon, engine::Component)
};

}  // namespace game
