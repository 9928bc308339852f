#pragma once

#include <string_view>
#include <vector>

#include "engine/platform/Input.h"
#include "engine/render/Layers.h"
#include "engine/render/Picking.h"

namespace game {

// Every box of one engine layer under the pointer, as a camera sees it. A name that isn't defined tests the
// last layer, 31.
inline std::vector<engine::PickBox*> RaycastAll(const engine::Camera* camera, std::string_view layerName) {
    if (!camera) return {};
    return engine::Pick(*camera, engine::Input::Get().PointerPosition(), engine::LayerNumber(layerName));
}

}  // namespace game
