#pragma once

#include <map>
#include <memory>
#include <string_view>

#include "engine/assets/Template.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/PoolList.h"

namespace game {

// Pools of loose objects by a number that their names repeat, with a template and a holder for each number.
class PoolController {
  public:
    using Object = engine::Ref<engine::SceneObject>;
    using Template = std::shared_ptr<const engine::Template>;

    void AddPool(int index, engine::SceneObject* object) { AddPoolList(index, object); }
    void AddPoolList(int index, engine::SceneObject* object) { mPools[index].Add(object); }
    engine::SceneObject* GetPoolUse(int index);  // or nothing

    void AddResource(int index, Template resource);  // the first one stays
    Template GetResource(int index) const;

    void Collect(engine::SceneObject& object);  // back to the pool that its name says, switched off
    void GiveBackParent(engine::SceneObject& object, std::string_view parentName, int index);
    void Clear();  // destroys all objects

  private:
    static void Destroy(const Object& object);

    std::map<int, PoolList<Object>> mPools;
    std::map<int, Template> mResources;
    std::map<int, Object> mHolders;
};

}  // namespace game
