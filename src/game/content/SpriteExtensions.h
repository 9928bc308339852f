#pragma once

#include <string_view>

namespace engine {
class SceneObject;
class SpriteRenderer;
}  // namespace engine

namespace game {

// Shows the block sprite of a name, of which folder and extension are dropped. A name that there is none for
// changes nothing.
void SetBlockSprite(engine::SceneObject* object,
                    std::string_view sprName);  // on the first sprite of the tree
void SetBlockSprite(engine::SpriteRenderer* renderer, std::string_view sprName);

}  // namespace game
