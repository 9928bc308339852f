#include "game/player/requests/ChallengeRequests.h"

#include <utility>

#include "game/player/Challenge.h"
#include "game/player/requests/TakeOver.h"

namespace game {

void RequestChallengeLobby(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSChallengeInfoBody>(
        WebAPI::CHALLENGE_LOBBY, PacketBody(),
        TakeOver(
            [](const RSCallBackData& data) {
                if (const auto* info = data.GetBody<RSChallengeInfoBody>()) {
                    CachingManager::SetChallengeInfo(*info);
                }
            },
            std::move(onAnswer)));
}

void RequestChallengeMyRank(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSChallengeMyRankPacketBody>(
        WebAPI::CHALLENGE_MYRANK, PacketBody(), [onAnswer = std::move(onAnswer)](const RSCallBackData& data) {
            if (const auto* info = data.GetBody<RSChallengeMyRankPacketBody>()) {
                CachingManager::SetChallengeMyRankInfo(*info);
            }
            if (onAnswer) onAnswer({.success = data.success, .code = data.code});
        });
}

}  // namespace game
