#include "game/foundation/Text.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace game {
namespace {

template <class T>
std::optional<std::vector<T>> ReadNumbers(std::string_view str, std::string_view separators) {
    if (str.empty()) return {};
    std::vector<T> numbers;
    for (const std::string_view piece : engine::Split(str, separators)) {
        if (const std::optional<T> number = engine::ReadNumber<T>(piece)) numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace

std::optional<std::vector<int>> Text::Split2Index(std::string_view str) {
    std::optional<std::vector<int>> numbers = Split2Int(str, ",");
    if (numbers) std::erase_if(*numbers, [](int number) { return number <= 0; });
    return numbers && !numbers->empty() ? numbers : std::nullopt;
}

std::optional<std::vector<int>> Text::Split2Int(std::string_view str, std::string_view separators) {
    return ReadNumbers<int>(str, separators);
}

std::optional<std::vector<float>> Text::Split2Float(std::string_view str, std::string_view separators) {
    return ReadNumbers<float>(str, separators);
}

std::optional<std::vector<std::string>> Text::Split2Str(std::string_view str, std::string_view separators) {
    if (str.empty()) return {};
    std::vector<std::string> words;
    for (const std::string_view piece : engine::Split(str, separators)) {
        if (!piece.empty()) words.emplace_back(piece);
    }
    return words;
}

std::string Text::ToCamelCase(std::string_view str) {
    const std::size_t second = engine::NextLetter(str, 0);
    if (second >= str.size()) return std::string(str);
    return engine::ToLower(str.substr(0, second)) + std::string(str.substr(second));
}

}  // namespace game
