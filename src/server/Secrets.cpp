#include "server/Secrets.h"

#include <unistd.h>

#include <cstdlib>

#include "engine/core/Digest.h"

namespace server {

std::string DrawSecret() {
    char bytes[16];
    if (getentropy(bytes, sizeof bytes) != 0) std::abort();
    return engine::ToHex({bytes, sizeof bytes});
}

bool AreEqualSecrets(std::string_view a, std::string_view b) {
    if (a.size() != b.size()) return false;
    unsigned difference = 0;
    for (std::size_t i = 0; i < a.size(); ++i) difference |= static_cast<unsigned char>(a[i] ^ b[i]);
    return difference == 0;
}

}  // namespace server
