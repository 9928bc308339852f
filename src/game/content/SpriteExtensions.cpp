#include "game/content/SpriteExtensions.h"

#include "engine/core/SceneObject.h"
#include "engine/render/SpriteRenderer.h"
#include "game/content/ResourcesManager.h"

namespace game {

void SetBlockSprite(engine::SceneObject* object, std::string_view sprName) {
    if (object) SetBlockSprite(object->GetComponentInChildren<engine::SpriteRenderer>(), sprName);
}

void SetBlockSprite(engine::SpriteRenderer* renderer, std::string_view sprName) {
    if (!renderer) return;
    const std::string_view fileName = sprName.substr(sprName.rfind('/') + 1);
    if (const std::size_t dot = fileName.rfind('.'); dot != fileName.npos) sprName = fileName.substr(0, dot);
    if (renderer->sprite && renderer->sprite->name == sprName) return;
    if (engine::SpriteRef sprite = ResourcesManager::Instance().GetBlockSprite(sprName)) {
        renderer->sprite = std::move(sprite);
    }
}

}  // namespace game
