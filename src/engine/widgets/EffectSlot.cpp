#include "engine/widgets/EffectSlot.h"

#include "engine/core/SceneObject.h"
#include "engine/widgets/Brush.h"
#include "engine/widgets/Panel.h"

namespace engine {

void EffectSlot::OnEnabled() {
    for (Component* component : Object().Components()) {
        const ClassInfo& info = component->GetClass();
        if (info.IsA(ClassOf<Renderer>()) && !info.IsA(ClassOf<Panel>()))
            mRenderer = static_cast<Renderer*>(component);
    }
    if (mRenderer) mRenderer->host = this;
}

void EffectSlot::OnDisabled() {
    if (mRenderer && mRenderer->host == this) mRenderer->host = nullptr;
}

// Particles fly anywhere.
Rect EffectSlot::DrawnBox() const {
    constexpr float kAnywhere = 1e6f;
    return mRenderer && mRenderer->IsActive() ? Rect{-kAnywhere, -kAnywhere, 2 * kAnywhere, 2 * kAnywhere}
                                              : Rect{};
}

void EffectSlot::Draw(const Brush& brush) {
    mRenderer->DrawHosted(brush.list, brush.camera);
}

}  // namespace engine
