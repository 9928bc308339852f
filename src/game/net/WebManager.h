#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Function.h"
#include "game/foundation/Host.h"
#include "game/net/records/Envelope.h"
#include "game/net/records/RSCallBackData.h"
#include "game/net/records/WebAPI.h"

namespace game {

// A question to the game server, ready to be sent.
struct WebRequest {
    std::string path;                                // one of WebAPI's
    std::string body;                                // packed
    const engine::ClassInfo* answerClass = nullptr;  // what the answer's body is read as
    std::string signedText{};                        // of purchases
    bool isQuiet = false;  // nobody waits for it: it takes no touch, and nobody hears that it failed
};

// The way to the game server. Without one the player is offline: nothing is answered.
//
// What is asked stands in player/requests, a function each:
//     WebManager::Get().Send<RSMailListPacketBody>(WebAPI::MAIL_LIST, PacketBody(), std::move(onAnswer));
class WebManager : public Host<WebManager> {
  public:
    using OnAnswer = engine::Function<void(const RSCallBackData&)>;
    using OnResult = engine::Function<void(bool)>;
    using OnCode = engine::Function<void(int)>;  // 0: yes; -1: no answer

    // Seconds from one question to the next of its kind: a closer one would be taken for a second tap.
    static constexpr float kBetweenRequests = 0.6f;

    virtual ~WebManager() = default;

    // A question may get no answer at all: a second tap within half a second, nobody signed in, a session
    // that has ended. Whoever waits keeps a limit of his own.
    template <class Answer = PacketBody, class Packet>
    void Send(std::string_view path, const Packet& packet, OnAnswer onAnswer, std::string signedText = {}) {
        ConnectServer(Pack<Answer>(path, packet, std::move(signedText)), std::move(onAnswer));
    }
    template <class Answer = PacketBody, class Packet>
    static WebRequest Pack(std::string_view path, const Packet& packet, std::string signedText = {}) {
        return {std::string(path), WriteBody(packet), &engine::ClassOf<Answer>(), std::move(signedText)};
    }
    virtual void ConnectServer(WebRequest /*request*/, OnAnswer onAnswer) {
        if (onAnswer) onAnswer({});
    }

    // Touches are kept away until all that was returned is gone.
    using Wait = std::shared_ptr<void>;
    virtual Wait LetPlayerWait() { return {}; }
    // The same until `onEnd` is called, whatever is asked until then.
    template <class OnEnd>
    auto WhilePlayerWaits(OnEnd onEnd) {
        return [wait = LetPlayerWait(), onEnd = std::move(onEnd)](const auto&... result) mutable {
            wait.reset();
            onEnd(result...);
        };
    }

    virtual bool IsConnectInternet() { return false; }
    virtual bool IsValidDomain() { return false; }  // the game server's address is known
    // Asks for it. `timeOut`: seconds; 0: as long as a request may take. Quiet: a server that is closed, or
    // that this version is too old for, is as good as none.
    virtual void RequestServerInfoURL(const std::string& /*url*/, OnCode onCode, float /*timeOut*/ = 0,
                                      bool /*isQuiet*/ = false) {
        onCode(-1);
    }
    virtual void RequestServerTime(OnResult onResult) { onResult(false); }
};

}  // namespace game
