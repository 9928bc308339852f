#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "engine/core/Math.h"
#include "engine/render/Font.h"

namespace engine {

class DrawList;
class Material;

ENUM(TextAlign, Left, Center, Right)

// How a text looks. All measures are design units.
struct TextStyle {
    FontRef font;  // none: the usual one
    float size = 40;
    TextAlign align = TextAlign::Center;
    float lineHeight = 1.08f;        // times the size
    float digitWidth = 0;            // in em, for running counters whose digits must not shift; 0: their own
    float width = 0;                 // longer lines are wrapped; 0: never
    float outline = 0;               // outside the letters
    float shadow = 0;                // the outlined letters again, so far straight down
    Color outlineColor{0, 0, 0, 1};  // of the shadow, too
    DESCRIBE(TextStyle, NoBase, font, size, align, lineHeight, digitWidth, width, outline, shadow,
             outlineColor)

    bool operator==(const TextStyle&) const = default;
};

// A text made ready to be drawn. Shaping, breaking lines and drawing letters happen only when text or style
// have changed.
class TextLayout {
  public:
    void Set(const std::string& text, const TextStyle& style);  // with colour marks

    Vector2 Size() const { return mSize; }  // from the first line's top to the last one's foot

    // `anchor` is the point of the text that lies at the origin of `place`: fractions of its size from the
    // lower left corner. `pixelsPerUnit` says how fine the letters are to be.
    void Draw(DrawList& list, const Material* material, const Matrix& place, Vector2 anchor,
              float pixelsPerUnit, const Color& color);

  private:
    struct Letter {
        const Font* font;  // kept by mFont; none: a line break, or a box for want of a font
        std::uint32_t glyph;
        std::uint32_t textIndex;
        float x, y;  // of the pen; x from the start of its line, y from the top of the text
        float advance;
        std::optional<Color> color;
    };
    // A letter, its outline or its shadow.
    struct Quad {
        Rect rect, uv;
        enum class Part : std::uint8_t { Shadow, Outline, Letter } part;
        std::optional<Color> color;
    };

    void ShapeLetters(std::string_view text);
    void SpaceDigits(std::string_view text);
    void PutBoxes(std::string_view text);
    void BreakLines(std::string_view text);
    void DrawLetters(int pixelSize);

    std::string mText;
    TextStyle mStyle;
    FontRef mFont;
    std::vector<Letter> mLetters;
    Vector2 mSize{};

    std::vector<Quad> mQuads;
    int mPixelSize = 0;  // of the quads; 0: they are out of date
    int mGeneration = 0;
};

}  // namespace engine
