#pragma once

#include <string_view>

namespace engine {
class SceneObject;
class SpriteRenderer;
}  // namespace engine

namespace game {

// Shows the block sprite of a name, of which folder and extension are dropped; on an object the first sprite
// of its tree does. A name that there is none for changes nothing.
void SetBlockSprite(engine::SceneObject* object, std::string_view sprName);
void SetBlockSprite(engine::SpriteRenderer* renderer, std::string_view sprName);

}  // namespace game
