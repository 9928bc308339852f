#include "engine/core/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace engine {
namespace {

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace

std::string Md5(std::string_view bytes) {
    std::string digest(16, '\0');
    EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, EVP_md5(), nullptr);
    return digest;
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    std::string digest(32, '\0');
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(bytes), bytes.size(), Bytes(digest),
         nullptr);
    return digest;
}

std::string ToHex(std::string_view bytes) {
    constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        text += kDigits[static_cast<unsigned char>(byte) >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
    text.resize(
        static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    if (length < 0 || text.size() % 4 != 0 || text.find('=') < text.size() - padding) return {};
    bytes.resize(static_cast<std::size_t>(length) - padding);
    return bytes;
}

}  // namespace engine
