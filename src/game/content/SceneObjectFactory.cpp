#include "game/content/SceneObjectFactory.h"

#include "game/content/ResourcesManager.h"

namespace game {

using engine::SceneObject;

SceneObject* SceneObjectFactory::CreateObject(std::string_view resource, bool bundle,
                                              SceneObject* parentObject) {
    const Template prefab = ResourcesManager::LoadCache<engine::Template>(resource, bundle);
    return parentObject ? CreateObejct(prefab, parentObject) : CreateObejct(prefab);
}

SceneObject* SceneObjectFactory::CreateObejct(const Template& prefab) {
    return CreateObejct(prefab, {}, {});
}

SceneObject* SceneObjectFactory::CreateObejct(const Template& prefab, engine::Vector3 position,
                                              engine::Quaternion rotation) {
    return prefab ? &prefab->Create(position, rotation) : nullptr;
}

SceneObject* SceneObjectFactory::CreateObejct(const Template& prefab, SceneObject* parentObject) {
    if (!prefab) return nullptr;
    SceneObject& copy = prefab->Create(parentObject);
    copy.SetParent(parentObject, engine::Placement::Reset);
    return &copy;
}

SceneObject* SceneObjectFactory::CreateObejct(const SceneObject* original, SceneObject* parentObject) {
    return original ? CreateObejct(engine::Template::Of(*original), parentObject) : nullptr;
}

void SceneObjectFactory::DestroyObejct(SceneObject* object, float seconds, bool hide) {
    if (!object) return;
    if (hide) object->SetActive(false);
    seconds > 0 ? object->DestroyLater(seconds, hide) : object->DestroyNow();
}

}  // namespace game
