#include "game/windows/widgets/UISpriteGray.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UISpriteGray> kClass;

// One for all pictures: each brings its own texture.
engine::Material MakeMaterial(std::string_view property, float value) {
    engine::Material material(*engine::Shader::Find("Unlit/Transparent Colored (Gray)"));
    material.SetFloat(engine::PropertyId(property), value);
    return material;
}

}  // namespace

const engine::Material* UISpriteGray::GetMaterial() const {
    static const engine::Material gray = MakeMaterial("_EffectAmount", 1),
                                  bright = MakeMaterial("_Intensity", 3);
    if (isGray) return &gray;
    return isBright ? &bright : SpriteWidget::GetMaterial();
}

}  // namespace game
