#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/Panel.h"

namespace game {

// On a panel with soft edges: cuts off the particles of the objects below it at these edges.
class UIParticleSystemClipper final : public engine::Component {
  public:
    DESCRIBE(UIParticleSystemClipper, engine::Component)

    engine::Vector4 CalcClipArea() const;  // left, bottom, right, top, in the world
    void Clip();

  protected:
    void OnFirstFrame() override;

  private:
    engine::Ref<engine::Panel> m_targetPanel;
};

}  // namespace game
