#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// What a store's receipt says: a JSON text in a JSON text in a JSON text.
struct StoreReceipt {
    std::string purchaseToken{};  // our server asks the store about it
    std::int64_t user = 0;        // who has paid; 0: it doesn't say
};

StoreReceipt ReadStoreReceipt(std::string_view text);
std::string WriteStoreReceipt(std::string_view purchaseToken, std::string_view developerPayload);

}  // namespace game
