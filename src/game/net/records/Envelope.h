#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/ClassInfo.h"
#include "engine/core/MessagePack.h"
#include "game/net/records/NetworkRecord.h"

// What every request and answer is wrapped in: a head, and a body of its own kind. Both travel as one map,
// the head's members first, the body as the last.

namespace game {

// The empty body.
struct PacketBody : NetworkRecord {
    bool operator==(const PacketBody&) const = default;
    DESCRIBE(PacketBody, engine::NoBase)
};

// The head of a request.
struct PacketBase : NetworkRecord {
    std::int64_t userKey = 0;  // 0: nobody is signed in
    std::int64_t no = 0;       // the device's clock in milliseconds
    std::string version;       // of the app
    std::string sessionId;
    std::string sig;          // signature of a purchase
    std::int64_t syncId = 0;  // stamp of the last state that both sides had
    bool operator==(const PacketBase&) const = default;
    DESCRIBE(PacketBase, engine::NoBase, userKey, no, version, sessionId, sig, syncId)
};

// The head of an answer.
struct RSPacketBase : NetworkRecord {
    std::int32_t code = 0;  // ResponseError
    std::string syncId;     // a number in digits; may be empty
    bool operator==(const RSPacketBase&) const = default;
    DESCRIBE(RSPacketBase, engine::NoBase, code, syncId)

    std::int64_t Stamp() const;  // 0: it is no number
};

std::string WritePacket(const PacketBase& head, std::string_view body);
std::string WritePacket(const RSPacketBase& head, std::string_view body = {});  // without a body it is nil

// The body of a request or answer, still packed; empty if there is none.
std::string_view BodyOf(std::string_view packet);

template <class Body>
std::string WriteBody(const Body& body) {
    return engine::WriteMessagePack(body, engine::MessagePackForm::Wire);
}

// The signature of a text with the phrase that both sides know, in Base64.
std::string GetHmacSHA256(std::string_view phrase, std::string_view text);

}  // namespace game
