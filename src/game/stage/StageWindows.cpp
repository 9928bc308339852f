#include "game/stage/StageWindows.h"

#include <utility>

#include "engine/core/SceneObject.h"

namespace game {

UIBaseWindow* OpenStageWindow(std::string_view windowClass, WindowHost::Info info, engine::Callback onClose) {
    engine::SceneObject* object = WindowHost::Get().OpenModalWindow(windowClass, std::move(info));
    UIBaseWindow* window = object ? object->GetComponent<UIBaseWindow>() : nullptr;
    if (window) {
        window->SetCloseCallBack(std::move(onClose));
    } else if (onClose) {
        onClose();
    }
    return window;
}

}  // namespace game
