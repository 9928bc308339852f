#pragma once

#include <string>

#include "engine/core/Enum.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace engine {

// Simple: in its own size. Sliced: in the renderer's size, the border keeps its width and the middle
// stretches. Tiled: in the renderer's size, the picture repeats. Filled: in its own size, but only the first
// part of it.
ENUM(SpriteMode, Simple, Sliced, Tiled, Filled)
ENUM(FillDirection, Right, Left, Up, Down)

// Shows a sprite at its object's place.
class SpriteRenderer final : public Renderer {
  public:
    SpriteRef sprite;
    std::string spriteName;  // in templates: looked up when the component is created
    SpriteMode mode = SpriteMode::Simple;
    bool flipX = false, flipY = false;
    Vector2 size{};  // design units; sliced and tiled only
    float fill = 1;  // 0 to 1
    FillDirection fillDirection = FillDirection::Right;
    DESCRIBE(SpriteRenderer, Renderer, spriteName, mode, flipX, flipY, size, fill, fillDirection)

    // In design units; without a sprite nothing.
    Vector2 Size() const;
    Rect WorldBounds() const override;

  protected:
    void OnCreated() override;
    void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
