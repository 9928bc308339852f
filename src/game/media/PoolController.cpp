#include "game/media/PoolController.h"

#include "engine/core/Format.h"
#include "engine/core/Numbers.h"
#include "game/media/EffectManager.h"

namespace game {

using engine::SceneObject;

SceneObject* PoolController::GetPoolUse(int index) {
    const auto pool = mPools.find(index);
    return pool == mPools.end() ? nullptr : pool->second.Use().Get();
}

void PoolController::AddResource(int index, Template resource) {
    if (resource) mResources.emplace(index, std::move(resource));
}

PoolController::Template PoolController::GetResource(int index) const {
    const auto resource = mResources.find(index);
    return resource == mResources.end() ? nullptr : resource->second;
}

void PoolController::Collect(SceneObject& object) {
    const std::optional<int> index = engine::ReadNumber<int>(object.Name());
    const auto pool = index ? mPools.find(*index) : mPools.end();
    if (pool == mPools.end()) return;
    object.SetActive(false);
    pool->second.Collect(&object);
}

void PoolController::GiveBackParent(SceneObject& object, std::string_view parentName, int index) {
    Object& holder = mHolders[index];
    if (!holder) {
        holder = &SceneObject::Create(engine::Format("{0}/{1}", parentName, index),
                                      &EffectManager::Instance()->Object());
        holder->SetPosition({});
    }
    object.SetParent(holder.Get(), engine::Placement::KeepWorld);
}

void PoolController::Clear() {
    for (auto& [index, pool] : mPools) {
        for (int i = 0; i < pool.GetAvailableCount(); ++i) Destroy(pool.GetAvailableObject(i));
        for (int i = 0; i < pool.GetUsedCount(); ++i) Destroy(pool.GetUsedObject(i));
    }
    mPools.clear();
    mResources.clear();
    mHolders.clear();
}

void PoolController::Destroy(const Object& object) {
    if (object) object->Destroy();
}

}  // namespace game
