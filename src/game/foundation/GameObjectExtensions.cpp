#include "game/foundation/GameObjectExtensions.h"

#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/render/Layers.h"

namespace game {

using engine::SceneObject;

void SetActiveSelf(SceneObject* object, bool active) {
    if (object && object->IsActiveSelf() != active) object->SetActive(active);
}

void SetActiveSelf(engine::Component* component, bool active) {
    if (component) SetActiveSelf(&component->Object(), active);
}

void SetEnableSelf(engine::Component* behaviour, bool enabled) {
    if (behaviour && behaviour->IsEnabled() != enabled) behaviour->SetEnabled(enabled);
}

void SetActiveChild(SceneObject* node, bool active, std::string_view excludeName) {
    if (!node) return;
    const std::vector<SceneObject*> children = node->Children();  // their hooks may change the list
    for (SceneObject* child : children) {
        if (child->Name().find(excludeName) == std::string::npos) child->SetActive(active);
    }
}

void SetActiveChildWithName(SceneObject* node, bool active, std::string_view childName) {
    if (!node) return;
    for (SceneObject* child : node->Children()) {
        if (child->Name().find(childName) != std::string::npos) return child->SetActive(active);
    }
}

void SetParent(SceneObject* object, SceneObject* parent) {
    if (object) object->SetParent(parent, engine::Placement::Reset);
}

void SetRotate(SceneObject* object, float x, float y, float z) {
    if (object) object->SetRotation(engine::Quaternion::FromEuler({x, y, z}));
}

void BroadcastDontReceiverMessage(SceneObject* object, std::string_view methodName) {
    if (object && object->IsActiveSelf()) engine::CallMethodInTree(*object, methodName);
}

bool RemoveComponent(SceneObject* object, engine::Component* component) {
    if (!object || !component) return false;
    component->Destroy();
    return true;
}

SceneObject* FindChildTransform(SceneObject* node, std::string_view name, bool recursively) {
    if (!node) return nullptr;
    return recursively ? node->FindDeep(name) : node->FindChild(name);
}

SceneObject* FindChildRecursively(SceneObject* node, std::string_view nodeName) {
    return FindChildTransform(node, nodeName, true);
}

SceneObject* FindChildGameObject(SceneObject* object, std::string_view name, bool recursively) {
    return FindChildTransform(object, name, recursively);
}

SceneObject* FindRootObject(const engine::Scene* scene, std::string_view name) {
    return scene ? scene->FindRoot(name) : nullptr;
}

SceneObject* FindTagRootObject(const engine::Scene* scene, std::string_view tag) {
    return scene ? scene->FindRootWithTag(tag) : nullptr;
}

SceneObject* FindObjectWithTag(std::string_view tag) {
    return engine::Runtime::Get().scenes.FindWithTag(tag);
}

void SetLayer(SceneObject* object, std::string_view value, bool recursively) {
    if (value.empty()) return;
    const int layer = engine::LayerNumber(value);
    if (layer == engine::kUndefinedLayer) {
        return engine::LogError("There is no engine layer \"" + std::string(value) + "\"");
    }
    SetLayer(object, layer, recursively);
}

void SetLayer(SceneObject* object, int layer, bool recursively) {
    if (!object) return;
    recursively ? SetLayerRecursively(object, layer) : object->SetLayer(layer);
}

void SetLayerRecursively(SceneObject* node, int value) {
    if (!node) return;
    node->SetLayer(value);
    for (SceneObject* child : node->Children()) SetLayerRecursively(child, value);
}

std::vector<const engine::ClassInfo*> GetAllDerivedTypes(const engine::ClassInfo& type) {
    std::vector<const engine::ClassInfo*> derived;
    if (!type.details) return derived;
    for (const auto& entry : type.details->derived) derived.push_back(entry.value);
    return derived;
}

}  // namespace game
