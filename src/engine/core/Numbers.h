#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

template <class T>
concept Number = (std::integral<T> || std::floating_point<T>)&&!std::same_as<T, bool>;

// Reads a whole text as one number, the same on every device: blanks around it and a leading sign are fine.
// Floats take a decimal point, commas between thousands and an exponent. Nothing when the text is no number
// or doesn't fit the type.
template <Number T>
std::optional<T> ReadNumber(std::string_view text);

// The shortest decimal text that reads back as the same number, without an exponent.
template <Number T>
std::string WriteNumber(T number);

}  // namespace engine
