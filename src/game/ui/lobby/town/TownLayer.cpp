#include "game/ui/lobby/town/TownLayer.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"
#include "game/ui/lobby/town/Sway.h"

namespace game {
namespace {

const engine::DescribedClasses<TownLayer, Sway> kClasses;

}  // namespace

void TownLayer::OnCreated() {
    mMaterial = std::make_shared<engine::Material>();
    for (engine::Renderer* renderer : Object().GetComponentsInChildren<engine::Renderer>(true)) {
        renderer->materials = {mMaterial};
    }
}

void TownLayer::Show(float cameraX, const DayLight& light) {
    static const int kColor = engine::PropertyId("_Color");
    const auto mix = [&light, this](float engine::Color::*channel) {
        return day.*channel * light.day + dusk.*channel * light.dusk + evening.*channel * light.evening;
    };
    mMaterial->SetColor(kColor, {mix(&engine::Color::r), mix(&engine::Color::g), mix(&engine::Color::b),
                                 mix(&engine::Color::a)});
    Object().SetLocalPosition({(1 - parallax) * cameraX, 0, 0});
}

}  // namespace game
