#pragma once

#include <cstdint>
#include <string>

#include "engine/core/ClassInfo.h"

// Requests of the store's stand-in, and the answers of our game server, which plays the store.

namespace game {

struct StoreQuestion {
    std::string phone;  // device id
    std::int64_t user = 0;
    std::int32_t product = 0;
    std::string orderId;
    DESCRIBE(StoreQuestion, engine::NoBase, phone, user, product, orderId)
};
struct StoreOrder {
    std::string orderId;
    std::string token;  // the receipt
    std::int32_t product = 0;
    std::int64_t user = 0;
    DESCRIBE(StoreOrder, engine::NoBase, orderId, token, product, user)
};

}  // namespace game
