#pragma once

#include <string_view>
#include <utility>

#include "game/net/WebManager.h"
#include "game/player/CachingManager.h"

namespace game {

// What is done is taken over first, by `apply`, and then the server's stamp; only then whoever asked hears of
// it, whatever the answer is. `apply` may complete the answer.
template <class Apply>
WebManager::OnAnswer TakeOver(Apply apply, WebManager::OnAnswer onAnswer) {
    return [apply = std::move(apply), onAnswer = std::move(onAnswer)](const RSCallBackData& answer) {
        RSCallBackData data = answer;
        if (data.success) {
            apply(data);
            CachingManager::UpdateGameCache(data.syncId);
        }
        if (onAnswer) onAnswer(data);
    };
}
inline WebManager::OnAnswer TakeOver(WebManager::OnAnswer onAnswer) {
    return TakeOver([](const RSCallBackData&) {}, std::move(onAnswer));
}

// Asks, and takes over what is done. Whoever gives no `onAnswer` doesn't wait for one: it goes quietly.
template <class Answer, class Packet, class Apply>
void AskAndTakeOver(std::string_view path, const Packet& packet, Apply apply, WebManager::OnAnswer onAnswer) {
    WebRequest request = WebManager::Pack<Answer>(path, packet);
    request.isQuiet = !onAnswer;
    WebManager::Get().ConnectServer(std::move(request), TakeOver(std::move(apply), std::move(onAnswer)));
}

}  // namespace game
