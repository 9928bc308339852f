#include "engine/render/ColorMarks.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace engine {
namespace {

struct NamedColor {
    std::string_view name;
    std::uint32_t rgb;
};
constexpr std::array kNames{
    NamedColor{"black", 0x000000},  NamedColor{"blue", 0x0000FF},   NamedColor{"brown", 0xA52A2A},
    NamedColor{"cyan", 0x00FFFF},   NamedColor{"green", 0x008000},  NamedColor{"grey", 0x808080},
    NamedColor{"orange", 0xFFA500}, NamedColor{"purple", 0x800080}, NamedColor{"red", 0xFF0000},
    NamedColor{"white", 0xFFFFFF},  NamedColor{"yellow", 0xFFFF00}};

std::optional<Color> ReadHex(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return {};
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (error != std::errc() || end != digits.data() + digits.size()) return {};
    if (digits.size() == 6) return ColorFromHex(value);
    return ColorFromHex(value >> 8, static_cast<float>(value & 255) / 255);
}

std::optional<Color> ReadColor(std::string_view value) {
    if (value.starts_with('#')) return ReadHex(value.substr(1));
    const auto named = std::ranges::find(kNames, value, &NamedColor::name);
    return named == kNames.end() ? std::nullopt : std::optional(ColorFromHex(named->rgb));
}

}  // namespace

std::optional<Color> MarkedText::ColorAt(std::size_t index) const {
    std::optional<Color> color;
    for (const Span& span : colors) {
        if (span.from > index) break;
        color = span.color;
    }
    return color;
}

MarkedText ReadColorMarks(std::string_view text) {
    constexpr std::string_view kOpen = "<color=", kClose = "</color>";
    constexpr std::size_t kBracketed = 8;  // "[rrggbb]"

    MarkedText result;
    std::vector<std::optional<Color>> outer{std::nullopt};
    const auto begin = [&result](std::optional<Color> color) {
        result.colors.push_back({result.text.size(), color});
    };
    while (!text.empty()) {
        const std::size_t plain = std::min(text.find_first_of("[<"), text.size());
        result.text += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty()) break;

        std::size_t length = 0;
        if (text.size() >= kBracketed && text[0] == '[' && text[kBracketed - 1] == ']') {
            if (const auto color = ReadHex(text.substr(1, 6))) {
                outer.back() = color;
                begin(color);
                length = kBracketed;
            }
        } else if (text.starts_with(kClose) && outer.size() > 1) {
            outer.pop_back();
            begin(outer.back());
            length = kClose.size();
        } else if (text.starts_with(kOpen) && text.find('>') != std::string_view::npos) {
            const std::size_t end = text.find('>');
            if (const auto color = ReadColor(text.substr(kOpen.size(), end - kOpen.size()))) {
                outer.push_back(color);
                begin(color);
                length = end + 1;
            }
        }
        if (length == 0) result.text += text[length++];
        text.remove_prefix(length);
    }
    return result;
}

}  // namespace engine
