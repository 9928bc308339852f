#include "game/windows/widgets/TweenLabelEffectColor.h"

#include "engine/core/DescribeClasses.h"
#include "engine/render/Light.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/widgets/Label.h"

namespace game {
namespace {

const engine::DescribedClasses<TweenLabelEffectColor> kClass;

constexpr float kDarkest = 0.01f;  // of a light that is on

// Reads or writes the colour of the first of these that the object has.
template <class Access, class AccessMaterial, class AccessLight>
void Visit(engine::SceneObject& object, Access&& access, AccessMaterial&& accessMaterial,
           AccessLight&& accessLight) {
    if (auto* label = object.GetComponent<engine::Label>()) return access(label->style.outlineColor);
    if (auto* sprite = object.GetComponent<engine::SpriteRenderer>()) return access(sprite->color);
    if (auto* renderer = object.GetComponent<engine::Renderer>()) return accessMaterial(*renderer);
    if (auto* light = object.GetComponent<engine::Light>()) return accessLight(*light);
    if (auto* label = object.GetComponentInChildren<engine::Label>(true)) access(label->style.outlineColor);
}

}  // namespace

engine::Vector4 TweenLabelEffectColor::Current() const {
    engine::Color now{0, 0, 0, 1};
    Visit(
        Object(), [&now](const engine::Color& color) { now = color; },
        [&now](const engine::Renderer& renderer) {
            if (!renderer.materials.empty())
                now = renderer.materials.front()->GetColor(engine::PropertyId("_Color"));
        },
        [&now](const engine::Light& light) { now = light.color; });
    return engine::ToVector4(now);
}

void TweenLabelEffectColor::Set(engine::Vector4 value) {
    const engine::Color wanted = engine::ToColor(value);
    Visit(
        Object(), [wanted](engine::Color& color) { color = wanted; },
        [wanted](engine::Renderer& renderer) {
            renderer.OwnMaterials().front()->SetColor(engine::PropertyId("_Color"), wanted);
        },
        [wanted](engine::Light& light) {
            light.color = wanted;
            light.SetEnabled(wanted.r + wanted.g + wanted.b > kDarkest);
        });
}

}  // namespace game
