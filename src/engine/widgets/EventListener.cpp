#include "engine/widgets/EventListener.h"

#include "engine/core/SceneObject.h"

namespace engine {

EventListener& EventListener::Of(SceneObject& object) {
    return object.GetOrAddComponent<EventListener>();
}

}  // namespace engine
