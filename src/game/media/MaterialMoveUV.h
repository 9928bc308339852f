#pragma once

#include "engine/render/Renderer.h"

namespace game {

// Lets the texture of a renderer's first material slide by, for clouds and water.
class MaterialMoveUV final : public engine::Component {
  public:
    engine::Ref<engine::Renderer> mRenderer;
    float mUVx = 0, mUVy = 0;  // textures a second
    DESCRIBE(MaterialMoveUV, engine::Component, mRenderer, mUVx, mUVy)

  protected:
    void OnEnabled() override;
    void OnUpdate() override;

  private:
    engine::MaterialRef mMaterial;  // the renderer's own
    engine::Vector2 mBaseOffset{};
    float mCurrentTime = 0;
};

}  // namespace game
