#include <gtest/gtest.h>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "game/net/records/Envelope.h"
#include "game/net/records/ShopPackets.h"
#include "game/net/records/Vectors.h"

namespace game {
namespace {

struct AnyRecord {
    explicit AnyRecord(std::string_view name) : info(FindBody(name)), record(info.details->create()) {}
    ~AnyRecord() { info.details->destroy(record); }
    AnyRecord(const AnyRecord&) = delete;

    engine::RecordType Type() const { return {{engine::TypeKind::Record, 0}, info}; }

    const engine::ClassInfo& info;
    void* record;
};

TEST(Envelope, SpeaksAsWasAgreedByteForByte) {
    for (const Vector& vector : ReadVectors()) {
        SCOPED_TRACE(vector.name);
        if (vector.record.is_null()) continue;  // a packet that was cut off
        const nlohmann::json& said = vector.isBare ? vector.record : vector.record.at("body");
        AnyRecord told(vector.type), read(vector.type);
        ASSERT_EQ(engine::ReadJson(said.dump(), told.Type(), told.record).text, "");
        const std::string body =
            engine::WriteMessagePack(told.Type(), told.record, engine::MessagePackForm::Wire);
        if (vector.isBare) {
            EXPECT_EQ(engine::ToHex(body), engine::ToHex(vector.bytes));
        } else if (vector.isRequest) {
            PacketBase head;
            ASSERT_EQ(engine::ReadJson(vector.record.dump(), head).text, "");
            EXPECT_EQ(engine::ToHex(WritePacket(head, body)), engine::ToHex(vector.bytes));
        }

        const std::string_view packed = vector.isBare ? vector.bytes : BodyOf(vector.bytes);
        EXPECT_EQ(packed.empty(), said.is_null());
        if (packed.empty()) continue;
        ASSERT_EQ(engine::ReadMessagePack(packed, read.Type(), read.record).text, "");
        EXPECT_TRUE(engine::AreFieldsEqual(*told.info.details, told.record, read.record));
    }
}

TEST(Envelope, SignsPurchases) {
    for (const Vector& vector : ReadVectors()) {
        if (vector.phrase.empty()) continue;
        const std::string_view body = BodyOf(vector.bytes);
        RQShopBuyOtherPacketBody packet;
        ASSERT_FALSE(engine::ReadMessagePack(body, packet));
        const std::string text = packet.SignedText(packet.payUser ? packet.payUser : 77);
        EXPECT_EQ(text, vector.signedText);
        EXPECT_EQ(GetHmacSHA256(vector.phrase, text), vector.signature);
    }
}

TEST(Envelope, FindsAWholeBodyOrNone) {
    for (const Vector& vector : ReadVectors()) {
        if (vector.isBare) continue;
        const std::string_view bytes = vector.bytes, whole = BodyOf(bytes);
        const std::size_t end =
            whole.empty() ? bytes.size() : static_cast<std::size_t>(whole.end() - bytes.begin());
        for (std::size_t length = 0; length < end; ++length) {
            EXPECT_TRUE(BodyOf(bytes.substr(0, length)).empty()) << vector.name << length;
        }
    }
}

}  // namespace
}  // namespace game
