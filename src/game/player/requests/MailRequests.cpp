#include "game/player/requests/MailRequests.h"

#include <utility>

#include "game/net/records/MailPackets.h"
#include "game/player/Mails.h"
#include "game/player/requests/TakeOver.h"

namespace game {

void RequestMailList(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSMailListPacketBody>(
        WebAPI::MAIL_LIST, PacketBody(),
        TakeOver(
            [](const RSCallBackData& data) {
                if (const auto* box = data.GetBody<RSMailListPacketBody>()) {
                    CachingManager::SetMailList(box->mails);
                }
            },
            std::move(onAnswer)));
}

}  // namespace game
