#pragma once

#include <string>

#include "engine/render/Renderer.h"
#include "engine/render/TextLayout.h"

namespace engine {

// Shows a text at its object's place.
class TextRenderer final : public Renderer {
  public:
    std::string text;  // with colour marks, see ColorMarks.h
    TextStyle style;
    // The object's origin: fractions of the text's size from the lower left corner.
    Vector2 anchor{0.5f, 0.5f};
    DESCRIBE(TextRenderer, Renderer, text, style, anchor)

    Vector2 Size() const;  // of the printed text, in design units
    Rect WorldBounds() const override;

  private:
    void Draw(DrawList& list, const Camera& camera) override;

    mutable TextLayout mLayout;
};

}  // namespace engine
