#include "game/net/records/GoodsRecords.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<HeartTabData, GoldTabData, StarTabData, ItemApiData, PurchaseApiData,
                               ItemTabData, ShopTabData>
    kClasses;

}  // namespace

bool PurchaseApiData::Equals(const PurchaseApiData& current) const {
    return current.isCach || (productId == current.productId && date == current.date &&
                              count == current.count && available == current.available);
}

void PurchaseApiData::CopyTo(const PurchaseApiData& other) {
    productId = other.productId;
    date = other.date;
    count = other.count;
    available = other.available;
}

}  // namespace game
