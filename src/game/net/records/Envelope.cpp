#include "game/net/records/Envelope.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Digest.h"
#include "engine/core/Numbers.h"

namespace game {
namespace {

const engine::DescribedClasses<PacketBody, PacketBase, RSPacketBase> kClasses;

constexpr std::string_view kBody = "body", kNil = "\xc0";

template <class Head>
std::string Wrap(const Head& head, std::string_view body) {
    std::string packet = engine::WriteMessagePack(head, engine::MessagePackForm::Wire);
    engine::AddPackedMember(packet, kBody, body.empty() ? kNil : body);
    return packet;
}

}  // namespace

std::int64_t RSPacketBase::Stamp() const {
    return engine::ReadNumber<std::int64_t>(syncId).value_or(0);
}

std::string WritePacket(const PacketBase& head, std::string_view body) {
    return Wrap(head, body);
}

std::string WritePacket(const RSPacketBase& head, std::string_view body) {
    return Wrap(head, body);
}

std::string_view BodyOf(std::string_view packet) {
    const std::string_view body = engine::FindPackedMember(packet, kBody);
    return body == kNil ? std::string_view() : body;
}

std::string GetHmacSHA256(std::string_view phrase, std::string_view text) {
    return engine::ToBase64(engine::HmacSha256(phrase, text));
}

}  // namespace game
