#include "gallery/GoodsGallery.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIRewardPopUpData.h"
#include "game/ui/goods/UINavigation.h"

namespace {

const engine::DescribedClasses<GoodsGallery> kClass;

}  // namespace

void GoodsGallery::OnClickBuy() {
    game::UIUtils::CreateShopBuyPopup(
        {.moneyType = 10, .index = 101, .itemId = 201, .itemCount = 3, .price = 1300, .itemIndex = 201},
        engine::Callback());
}

void GoodsGallery::OnClickFree() {
    game::UIUtils::CreateShopBuyPopup(
        {.moneyType = 10, .index = 1, .itemId = 5, .itemCount = 5, .itemIndex = 5}, engine::Callback());
}

void GoodsGallery::OnClickReward() {
    game::ShowRewards({{.itemId = 10, .quantity = 250}}, {});
}

void GoodsGallery::OnClickRewards() {
    std::vector<game::RewardItem> rewards;
    for (const int item : {10, 5, 201, 202, 203, 301, 302, 303})
        rewards.push_back({.itemId = item, .quantity = 3});
    game::ShowRewards(std::move(rewards), {});
}
