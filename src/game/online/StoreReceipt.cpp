#include "game/online/StoreReceipt.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Numbers.h"

namespace game {
namespace {

struct Receipt {
    std::string Payload;
    DESCRIBE(Receipt, engine::NoBase, Payload)
};
struct ReceiptPayload {
    std::string json;
    DESCRIBE(ReceiptPayload, engine::NoBase, json)
};
struct ReceiptPurchase {
    std::string purchaseToken;
    std::string developerPayload;  // in Base64
    DESCRIBE(ReceiptPurchase, engine::NoBase, purchaseToken, developerPayload)
};

const engine::DescribedClasses<Receipt, ReceiptPayload, ReceiptPurchase> kClasses;

}  // namespace

StoreReceipt ReadStoreReceipt(std::string_view text) {
    Receipt receipt;
    ReceiptPayload payload;
    ReceiptPurchase purchase;
    if (engine::ReadJson(text, receipt) || engine::ReadJson(receipt.Payload, payload) ||
        engine::ReadJson(payload.json, purchase)) {
        return {};
    }
    const std::string user = engine::FromBase64(purchase.developerPayload).value_or("");
    return {purchase.purchaseToken, engine::ReadNumber<std::int64_t>(user).value_or(0)};
}

std::string WriteStoreReceipt(std::string_view purchaseToken, std::string_view developerPayload) {
    ReceiptPurchase purchase;
    purchase.purchaseToken = purchaseToken;
    purchase.developerPayload = engine::ToBase64(developerPayload);
    ReceiptPayload payload;
    payload.json = engine::WriteJson(purchase);
    Receipt receipt;
    receipt.Payload = engine::WriteJson(payload);
    return engine::WriteJson(receipt);
}

}  // namespace game
