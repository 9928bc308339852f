#include "game/foundation/RenderExtensions.h"

#include "engine/motion/Tween.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

using engine::Material;
using engine::Renderer;

// --- Renderers

void SetSortingOrder(engine::SceneObject* object, int sortingOrder) {
    if (!object) return;
    for (auto* sprite : object->GetComponentsInChildren<engine::SpriteRenderer>()) {
        sprite->sortingOrder = sortingOrder;
    }
}

void SetSortingOrder(std::span<Renderer* const> renderers, int sortingOrder) {
    for (Renderer* renderer : renderers) {
        if (renderer) renderer->sortingOrder = sortingOrder;
    }
}

void SetSortingOrder(std::span<Renderer* const> renderers, std::span<const int> orders, int sorting) {
    if (orders.size() < renderers.size()) return;
    for (std::size_t i = 0; i < renderers.size(); ++i) {
        if (renderers[i]) renderers[i]->sortingOrder = sorting + orders[i];
    }
}

void SetSortingLayer(std::span<Renderer* const> renderers, int sortingLayerID) {
    for (Renderer* renderer : renderers) {
        if (renderer) renderer->sortingLayer = sortingLayerID;
    }
}

void SetSpriteColor(engine::SceneObject* object, engine::Color color) {
    if (!object) return;
    for (engine::SceneObject* child : object->Children()) {
        auto* sprite = child->GetComponent<engine::SpriteRenderer>();
        if (sprite && child->IsActiveSelf()) sprite->color = color;
    }
}

engine::Color ToColor(Color32 color) {
    return {static_cast<float>(color.r) / 255, static_cast<float>(color.g) / 255,
            static_cast<float>(color.b) / 255, static_cast<float>(color.a) / 255};
}

// --- Materials

void SetRenderQueue(engine::SceneObject* object, int renderQueue) {
    if (!object) return;
    for (Renderer* renderer : object->GetComponentsInChildren<Renderer>()) {
        for (const engine::MaterialRef& material : renderer->OwnMaterials()) {
            if (material) material->renderQueue = renderQueue;
        }
    }
}

void SetMaterialFloat(Materials materials, std::string_view name, float value) {
    SetMaterialFloat(materials, engine::PropertyId(name), value);
}

void SetMaterialFloat(Materials materials, int propertyID, float value) {
    for (const engine::MaterialRef& material : materials) {
        if (material) material->SetFloat(propertyID, value);
    }
}

void SetMaterialColor(Materials materials, std::string_view name, engine::Color color) {
    const int id = engine::PropertyId(name);
    for (const engine::MaterialRef& material : materials) {
        if (material) material->SetColor(id, color);
    }
}

void SetMaterialKeyword(Materials materials, std::string_view keyword, bool enable) {
    for (const engine::MaterialRef& material : materials) {
        if (material) material->SetKeyword(keyword, enable);
    }
}

void SetMaterialShader(Materials materials, const engine::Shader* shader) {
    if (!shader) return;
    for (const engine::MaterialRef& material : materials) {
        if (material && &material->GetShader() != shader) material->SetShader(*shader);
    }
}

void SetMaterialShader(engine::SceneObject* object, const engine::Shader* shader, int /*characterTableID*/) {
    if (!object || !shader) return;
    for (auto* renderer : object->GetComponentsInChildren<engine::SkinnedMeshRenderer>()) {
        const engine::MaterialRef& material = renderer->OwnMaterials().front();
        if (material && !EqualShader(&material->GetShader(), shader)) material->SetShader(*shader);
    }
}

bool EqualShader(const engine::Shader* from, const engine::Shader* to) {
    return from && to && from != to && from->name == to->name;
}

void DOFadeIn(engine::SceneObject* object, float startValue, float duration, engine::Ease ease) {
    if (!object) return;
    static const int kColor = engine::PropertyId("_Color");
    for (Renderer* renderer : object->GetComponentsInChildren<Renderer>(true)) {
        for (const engine::MaterialRef& material : renderer->OwnMaterials()) {
            if (!material || !material->HasProperty(kColor)) continue;
            const auto get = [material] { return material->GetColor(kColor).a; };
            const auto set = [material](float alpha) {
                engine::Color color = material->GetColor(kColor);
                color.a = alpha;
                material->SetColor(kColor, color);
            };
            const float own = get();
            set(startValue);
            engine::Tween::Value(renderer->Object(), get, set, own, duration).SetEase(ease).Start();
        }
    }
}

// --- Particles

void PlayParticles(engine::SceneObject* object, bool withChildren) {
    if (!object) return;
    for (auto* particles : object->GetComponentsInChildren<engine::ParticleSystem>())
        particles->Play(withChildren);
}

void StopParticles(engine::SceneObject* object, bool withChildren) {
    if (!object) return;
    for (auto* particles : object->GetComponentsInChildren<engine::ParticleSystem>())
        particles->Stop(withChildren);
}

}  // namespace game
