#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "game/ui/lobby/town/DayLight.h"

namespace game {

// All that lies equally far away in the town and is lit in the same way.
class TownLayer final : public engine::Component {
  public:
    float parallax =
        1;  // share of the camera's way by which it seems to move: 0 for the sky, 1 for the street
    engine::Color day{}, dusk{}, evening{};  // multiplied with the colours of all below
    DESCRIBE(TownLayer, engine::Component, parallax, day, dusk, evening)

    void Show(float cameraX, const DayLight& light);  // the camera as the object's parent sees it

  protected:
    void OnCreated() override;

  private:
    engine::MaterialRef mMaterial;  // of all below
};

}  // namespace game
