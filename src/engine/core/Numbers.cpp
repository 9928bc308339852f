#include "engine/core/Numbers.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/core/Text.h"

namespace engine {
namespace {

bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

// Drops the commas between thousands; refuses what the library would read beyond plain decimals ("inf",
// "nan").
std::optional<std::string> ToPlainDecimal(std::string_view text) {
    std::string plain;
    bool isWholePart = true;
    for (const char letter : text) {
        if (letter == ',' && isWholePart && !plain.empty()) continue;
        if (!IsDigit(letter)) {
            if (std::string_view(".eE+-").find(letter) == std::string_view::npos) return {};
            isWholePart = isWholePart && (letter == '+' || letter == '-');
        }
        plain += letter;
    }
    return plain;
}

template <class T>
std::optional<T> ReadPlain(std::string_view text) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

}  // namespace

template <Number T>
std::optional<T> ReadNumber(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return {};
    }
    if constexpr (std::floating_point<T>) {
        const std::optional<std::string> plain = ToPlainDecimal(text);
        return plain ? ReadPlain<T>(*plain) : std::nullopt;
    } else {
        return ReadPlain<T>(text);
    }
}

template <Number T>
std::string WriteNumber(T number) {
    char text[std::numeric_limits<double>::max_exponent10 + 32];
    if constexpr (std::floating_point<T>) {
        return {text, std::to_chars(text, std::end(text), number, std::chars_format::fixed).ptr};
    } else {
        return {text, std::to_chars(text, std::end(text), number).ptr};
    }
}

#define ENGINE_NUMBER(T)                                       \
    template std::optional<T> ReadNumber<T>(std::string_view); \
    template std::string WriteNumber<T>(T);
ENGINE_NUMBER(std::int8_t)
ENGINE_NUMBER(std::uint8_t)
ENGINE_NUMBER(std::int16_t)
ENGINE_NUMBER(std::uint16_t)
ENGINE_NUMBER(std::int32_t)
ENGINE_NUMBER(std::uint32_t)
ENGINE_NUMBER(std::int64_t)
ENGINE_NUMBER(std::uint64_t)
ENGINE_NUMBER(float)
ENGINE_NUMBER(double)
#undef ENGINE_NUMBER

}  // namespace engine
