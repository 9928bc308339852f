#pragma once

#include <string_view>

namespace engine {
class SceneObject;
class SpriteRenderer;
}  // namespace engine

namespace game {

// Shows the block sprite of that name, or of a file like "blocks/red.png"; on an object, in the first sprite
// renderer of its tree. An unknown name changes nothing.
void SetBlockSprite(engine::SceneObject* object, std::string_view sprName);
void SetBlockSprite(engine::SpriteRenderer* renderer, std::string_view sprName);

}  // namespace game
