#include "game/player/requests/SupportRequests.h"

#include <utility>

#include "game/net/records/MailPackets.h"
#include "game/player/requests/TakeOver.h"
#include "game/services/SystemManager.h"

namespace game {

void RequestCustomerSatisfactionSend(int type, std::string content, std::string email,
                                     WebManager::OnAnswer onAnswer) {
    const RQCustomerSatisfactionBody letter{
        .type = static_cast<std::int16_t>(type), .request = std::move(content), .email = std::move(email)};
    WebManager::Get().Send(WebAPI::CS_REQUEST, letter, TakeOver(std::move(onAnswer)));
}

void RequestCustomerSatisfactionGuestSend(int type, std::string content, std::string email,
                                          WebManager::OnAnswer onAnswer) {
    const RQCustomerSatisfactionGuestBody letter{.type = static_cast<std::int16_t>(type),
                                                 .request = std::move(content),
                                                 .email = std::move(email),
                                                 .udid = SystemManager::DeviceID};
    WebManager::Get().Send(WebAPI::CS_REQUEST_GUEST, letter, std::move(onAnswer));
}

}  // namespace game
