#include "game/player/requests/ShopRequests.h"

#include <utility>

#include "game/net/records/ShopPackets.h"
#include "game/player/requests/TakeOver.h"

namespace game {

void RequestShopCheck(int productId, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send(WebAPI::SHOP_BUY_CHECK, RSShopBuyCheckBody{.productId = productId},
                           TakeOver(std::move(onAnswer)));
}

}  // namespace game
