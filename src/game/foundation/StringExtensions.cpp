#include "game/foundation/StringExtensions.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Runtime.h"
#include "engine/core/Text.h"

namespace game {
namespace {

template <class T>
T Read(std::string_view value, std::string_view operation) {
    if (value.empty()) return 0;
    if (const std::optional<T> number = engine::ReadNumber<T>(value)) return *number;
    engine::LogError(engine::Format("StringExtension.{0}() : {1} Parsing Error!", operation, value));
    return 0;
}

bool IsAsciiAlphaNumeric(char16_t letter) {
    return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z');
}

bool IsHangulSyllable(char16_t letter) {
    return letter >= 0xAC00 && letter <= 0xD7A3;
}

}  // namespace

std::int32_t ToInt(std::string_view value) {
    return value.empty() ? -1 : Read<std::int32_t>(value, "ToInt");
}
std::uint32_t ToUint(std::string_view value) {
    return Read<std::uint32_t>(value, "ToInt");
}
std::uint8_t ToByte(std::string_view value) {
    return Read<std::uint8_t>(value, "ToByte");
}
std::int64_t ToLong(std::string_view value) {
    return Read<std::int64_t>(value, "ToLong");
}
std::uint64_t ToULong(std::string_view value) {
    return Read<std::uint64_t>(value, "ToULong");
}
float ToFloat(std::string_view value) {
    return Read<float>(value, "ToFloat");
}
double ToDouble(std::string_view value) {
    return Read<double>(value, "ToFloat");
}

std::vector<std::uint8_t> ToByteList(std::string_view value, std::string_view separators) {
    std::vector<std::uint8_t> bytes;
    if (value.empty()) return bytes;
    value = engine::Trim(value);
    if (!separators.empty()) {
        for (const std::string_view piece : engine::Split(value, separators)) bytes.push_back(ToByte(piece));
        return bytes;
    }
    for (const char16_t unit : engine::ToUtf16(value)) bytes.push_back(ToByte(engine::ToUtf8({&unit, 1})));
    return bytes;
}

bool IsLowerEquals(std::string_view value, std::string_view compare) {
    return !value.empty() && engine::EqualsIgnoringCase(value, compare);
}

bool IsAlphaNumeric(std::string_view letter) {
    const std::u16string units = engine::ToUtf16(letter);
    return !units.empty() && std::all_of(units.begin(), units.end(), IsAsciiAlphaNumeric);
}

bool IsAlphaNumericKorean(std::string_view letter) {
    const std::u16string units = engine::ToUtf16(letter);
    return !units.empty() && std::all_of(units.begin(), units.end(), [](char16_t unit) {
        return IsAsciiAlphaNumeric(unit) || IsHangulSyllable(unit);
    });
}

std::string ToColorTag(std::string_view value, engine::Color color) {
    if (value.empty()) return "EmptyException";
    const auto channel = [](float part) { return static_cast<int>(part * 255); };
    const std::string code =
        engine::Format("#{0:X2}{1:X2}{2:X2}FF", channel(color.r), channel(color.g), channel(color.b));
    return engine::Format("<color={0}>{1}</color>", code, value);
}

std::string ToDisplayCamelCase(std::string_view camelCase) {
    std::size_t position = engine::NextLetter(camelCase, 0);
    std::string text(camelCase.substr(0, position));
    while (position < camelCase.size()) {
        const std::size_t next = engine::NextLetter(camelCase, position);
        const std::string_view letter = camelCase.substr(position, next - position);
        const std::string lower = engine::ToLower(letter);
        if (lower != letter) text += ' ';
        text += lower;
        position = next;
    }
    return text;
}

std::string DecodeEscapeChars(std::string_view value) {
    constexpr std::size_t kDigits = 4;
    std::u16string text = engine::ToUtf16(value);
    for (std::size_t i = text.find(u"\\u"); i != text.npos; i = text.find(u"\\u", i + 1)) {
        const std::string digits = engine::ToUtf8(text.substr(i + 2, kDigits));
        std::uint16_t unit = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
        if (error != std::errc{} || end != digits.data() + kDigits) continue;
        text.replace(i, 2 + kDigits, 1, static_cast<char16_t>(unit));
    }
    return engine::ToUtf8(text);
}

std::string GetApplicationVersionURL(std::string_view url, std::string_view settingURL) {
    if (settingURL.empty()) return "";
    return engine::Format("{0}?cversion={1}", url, engine::Runtime::Get().application.version);
}

}  // namespace game
