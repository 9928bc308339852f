#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Digests are raw bytes; ToHex and ToBase64 make them text.
std::string Md5(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

std::string ToHex(std::string_view bytes);     // lower case
std::string ToBase64(std::string_view bytes);  // with padding
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace engine
