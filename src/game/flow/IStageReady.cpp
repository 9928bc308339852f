#include "game/flow/IStageReady.h"

#include "engine/core/SceneObject.h"
#include "game/flow/WindowHost.h"

namespace game {

IStageReady* IStageReady::Open() {
    const engine::SceneObject* window = WindowHost::Get().OpenModalWindow("UIWindowStageReady");
    if (!window) return nullptr;
    for (engine::Component* component : window->Components()) {
        if (auto* ready = dynamic_cast<IStageReady*>(component)) return ready;
    }
    return nullptr;
}

}  // namespace game
