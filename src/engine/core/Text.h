#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8. Nothing here knows the device's language: upper and lower case, blanks and order are the
// same everywhere; `==` and `<` on texts are the ordinal comparison.

std::string_view Trim(std::string_view text);  // without the blanks around it

// The pieces between the separators (any of the given characters), empty ones included.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators);
// Lines end with CR LF, LF or CR; the end of the last one may be missing.
std::vector<std::string_view> SplitLines(std::string_view text);

std::string ToLower(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// The letter that starts at `position`, which moves on to the next; a broken byte counts as one U+FFFD.
char32_t TakeLetter(std::string_view text, std::size_t& position);
// Where the letter that starts at `position` ends.
std::size_t NextLetter(std::string_view text, std::size_t position);

// Some rules count or cut texts in UTF-16 units. Broken sequences become U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::size_t CountUtf16(std::string_view text);

// The text in a file's bytes. A byte-order mark wins over the given encoding; in ASCII every byte above 127
// is a "?".
enum class Encoding { Utf8, Ascii };
std::string DecodeText(std::string_view bytes, Encoding encoding = Encoding::Utf8);

}  // namespace engine
