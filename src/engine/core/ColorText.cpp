#include "engine/core/ColorText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>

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

}  // namespace

std::optional<Color> ReadColor(std::string_view value) {
    if (value.starts_with('#')) return ReadHex(value.substr(1));
    const auto named = std::ranges::find(kNames, value, &NamedColor::name);
    return named == kNames.end() ? std::nullopt : std::optional(ColorFromHex(named->rgb));
}

}  // namespace engine
