#pragma once

#include "engine/core/Function.h"

namespace engine {
class SceneObject;
}

// Small steps with widgets. What is missing is skipped.

namespace game::UIExtension {

// Takes the place of the object's click handler.
void SetOnClickEvent(engine::SceneObject* object, engine::Callback callback);

}  // namespace game::UIExtension
