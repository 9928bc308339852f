#pragma once

#include <fstream>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "game/net/records/AccountPackets.h"
#include "game/net/records/CachePackets.h"
#include "game/net/records/Envelope.h"
#include "game/net/records/MailPackets.h"
#include "game/net/records/ShopPackets.h"

namespace game {

// A request or an answer: its bytes as they go over the wire, and its content as JSON.
struct Vector {
    std::string name, path;
    std::string type;  // of the body
    bool isRequest = false, isBare = false;
    std::string bytes;
    nlohmann::json record, expect;
    std::string phrase, signedText, signature;
};

template <class... Records>
const engine::ClassInfo& FindRecord(std::string_view name) {
    const engine::ClassInfo* found = &engine::ClassOf<PacketBody>();
    ((engine::ClassOf<Records>().name == name ? void(found = &engine::ClassOf<Records>()) : void()), ...);
    return *found;
}
inline const engine::ClassInfo& FindBody(std::string_view type) {
    return FindRecord<RQLoginPacket, RQLogsUploadPacket, RQCacheChangeUploadPacket, RQBShopBuyPacketBody,
                      RQShopBuyOtherPacketBody, RSMailListPacketBody, RSShopBuyPacketBody,
                      RSCacheDownloadAllPacket, RSUserNameChangePacketBody>(type);
}

inline std::vector<Vector> ReadVectors() {
    std::vector<Vector> vectors;
    std::ifstream file("tests/game/net/records/vectors.json");
    for (const nlohmann::json& entry : nlohmann::json::parse(file)) {
        Vector& vector = vectors.emplace_back();
        vector.name = entry.at("name");
        vector.path = entry.at("path");
        vector.type = entry.at("type");
        vector.isRequest = entry.at("kind") == "request";
        vector.record = entry.value("record", nlohmann::json());
        vector.expect = entry.value("expect", nlohmann::json());
        vector.isBare = vector.isRequest && !vector.record.contains("body");
        vector.phrase = entry.value("phrase", "");
        vector.signedText = entry.value("signed", "");
        vector.signature = entry.value("signature", "");
        const std::string hex = entry.at("hex");
        for (std::size_t i = 0; i < hex.size(); i += 2) {
            vector.bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
        }
    }
    return vectors;
}

}  // namespace game
