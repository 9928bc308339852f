#include "game/windows/widgets/UISpriteBurn.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UISpriteBurn, TweenBurn> kClasses;

constexpr float kShaderUnit = 5;  // of the intensity

}  // namespace

const engine::Material* UISpriteBurn::GetMaterial() const {
    if (!IsBurn()) return SpriteWidget::GetMaterial();
    if (!materialBurn) {
        static const engine::Shader& shader = *engine::Shader::Find("Unlit/Transparent Colored Burn");
        materialBurn = std::make_shared<engine::Material>(shader);
    }
    materialBurn->SetFloat(engine::PropertyId("_Intensity"), burn_intensity_ / kShaderUnit);
    return materialBurn.get();
}

float TweenBurn::Current() const {
    const auto* sprite = Object().GetComponent<UISpriteBurn>();
    return sprite ? sprite->BurnIntensity() : 0;
}

void TweenBurn::Set(float value) {
    if (auto* sprite = Object().GetComponent<UISpriteBurn>()) sprite->SetBurnIntensity(value);
}

}  // namespace game
