#include "engine/render/Overlay.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/DrawList.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/GraphicsDevice.h"

namespace engine {
namespace {

constexpr Color kButtonColor{0.1f, 0.1f, 0.1f, 0.75f};
constexpr float kButtonGap = 2;     // pixels, so that neighbours can be told apart
constexpr float kBoldness = 0.03f;  // outline in the letter's own colour, in em

Rect FromBelow(const Rect& rect) {
    return {rect.x, ScreenSize().y - rect.y - rect.height, rect.width, rect.height};
}

}  // namespace

void Overlay::Label(const Rect& rect, std::string_view text, const Style& style) {
    Add(rect, text, style, false);
}

bool Overlay::Button(const Rect& rect, std::string_view caption) {
    const float widthPerLetter = rect.width / static_cast<float>(std::max<std::size_t>(caption.size(), 1));
    Add(rect, caption, {.fontSize = std::min(rect.height * 0.5f, widthPerLetter * 1.5f)}, true);
    const Input& input = Input::Get();
    return input.IsPointerPressed() && FromBelow(rect).Contains(input.PointerPosition());
}

void Overlay::Add(const Rect& rect, std::string_view text, const Style& style, bool isButton) {
    if (!GraphicsDevice::Exists()) return;
    if (mCount == mEntries.size()) mEntries.emplace_back();
    Entry& entry = mEntries[mCount++];
    entry.rect = FromBelow(rect);
    entry.text = text;
    entry.style = style;
    entry.isButton = isButton;
}

void Overlay::Draw(DrawList& list) {
    if (mCount == 0) return;
    const Vector2 screen = ScreenSize();
    list.BeginView({.rowX = {2 / screen.x, 0, -1}, .rowY = {0, 2 / screen.y, -1}});
    for (std::size_t i = 0; i < mCount; ++i) {
        Entry& entry = mEntries[i];
        const Rect& rect = entry.rect;
        Matrix place;
        place.origin = {rect.x, rect.y, 0};
        if (entry.isButton) {
            list.Use(nullptr, nullptr);
            list.AddQuad({rect.x, rect.y + kButtonGap}, {rect.width - kButtonGap, 0},
                         {0, rect.height - kButtonGap}, {}, list.Pack(kButtonColor));
            place.origin = {rect.x + rect.width / 2, rect.y + rect.height / 2, 0};
        }
        const float boldness = entry.style.isBold ? entry.style.fontSize * kBoldness : 0;
        entry.layout.Set(entry.text, {.size = entry.style.fontSize,
                                      .align = entry.isButton ? TextAlign::Center : TextAlign::Left,
                                      .outline = boldness,
                                      .outlineColor = entry.style.color});
        entry.layout.Draw(list, nullptr, place, entry.isButton ? Vector2{0.5f, 0.5f} : Vector2{}, 1,
                          entry.style.color);
    }
    Forget();
}

}  // namespace engine
