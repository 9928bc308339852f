#pragma once

#include "engine/render/Texture.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A whole texture, such as a downloaded picture or the screen of a film. Without a size it has one design
// unit for each pixel.
class TextureWidget : public Widget {
  public:
    TextureRef texture;
    Rect part{0, 0, 1, 1};  // of the texture, from its lower left corner
    DESCRIBE(TextureWidget, Widget, texture, part)

    Vector2 Size() const override;
    void Draw(const Brush& brush) override;
    Rect DrawnBox() const override { return texture ? Box() : Rect{}; }
    const Texture* GetTexture() const override { return texture.get(); }
};

}  // namespace engine
