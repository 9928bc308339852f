#include "game/ui/framework/UIExtension.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/EventListener.h"

namespace game::UIExtension {

void SetOnClickEvent(engine::SceneObject* object, engine::Callback callback) {
    if (!object) return;
    if (object->Name().find("startbutton") != std::string::npos) {
        engine::LogInfo("Event being set to startbutton");
    }
    engine::EventListener::Of(*object).onClick = std::move(callback);
}

}  // namespace game::UIExtension
