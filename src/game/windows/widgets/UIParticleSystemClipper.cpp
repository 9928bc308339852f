#include "game/windows/widgets/UIParticleSystemClipper.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/ParticleSystem.h"

namespace game {
namespace {

const engine::DescribedClasses<UIParticleSystemClipper> kClass;

constexpr float kInterval = 0.5f;  // between looks for new particles

}  // namespace

void UIParticleSystemClipper::OnFirstFrame() {
    m_targetPanel = Object().GetComponent<engine::Panel>();
    if (!m_targetPanel) return engine::LogError("No panel was found on " + Object().Name());
    if (!m_targetPanel->clips || m_targetPanel->softness == engine::Vector2{}) {
        return engine::LogError("Don't need to clip");
    }
    InvokeEvery<&UIParticleSystemClipper::Clip>(0, kInterval);
}

engine::Vector4 UIParticleSystemClipper::CalcClipArea() const {
    const auto corners = m_targetPanel->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x, corners[2].y};
}

void UIParticleSystemClipper::Clip() {
    static const engine::Shader& shader = *engine::Shader::Find("Particles/Additive Area Clip");
    const engine::Vector4 area = CalcClipArea();
    for (engine::ParticleSystem* particles : Object().GetComponentsInChildren<engine::ParticleSystem>()) {
        engine::Material& material = *particles->OwnMaterials().front();
        if (&material.GetShader() != &shader) material.SetShader(shader);
        material.SetVector(engine::PropertyId("_Area"), area);
    }
}

}  // namespace game
