#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/net/records/FriendRecords.h"
#include "game/net/records/GoodsRecords.h"
#include "game/net/records/NetworkRecord.h"

namespace game {

struct RSFriendAllPacketBody : NetworkRecord {
    std::vector<FriendData> friends;
    std::vector<FriendData> requests;  // sent
    std::vector<FriendData> receives;
    std::int64_t hsRefresh = 0;  // when the hearts sent are counted anew
    std::int16_t hsCnt = 0;      // hearts sent to friends today
    std::int64_t snsFriendRwd = 0;
    bool operator==(const RSFriendAllPacketBody&) const = default;
    DESCRIBE(RSFriendAllPacketBody, engine::NoBase, friends, requests, receives, hsRefresh, hsCnt,
             snsFriendRwd)
};
struct RSFriendRecommendPacketBody : NetworkRecord {
    std::vector<FriendData> friends;
    bool operator==(const RSFriendRecommendPacketBody&) const = default;
    DESCRIBE(RSFriendRecommendPacketBody, engine::NoBase, friends)
};

// One form for three requests: to become friends, to send a heart, and to take one.
struct RQBFriendHeartSendPacketody : NetworkRecord {
    std::int64_t friendKey = 0;  // 0: a heart to all
    std::int64_t facebook = 0;   // to ask a player by their id on another service
    std::int32_t date = 0;
    std::optional<HeartTabData> heart;  // the player's hearts after taking one
    bool operator==(const RQBFriendHeartSendPacketody&) const = default;
    DESCRIBE(RQBFriendHeartSendPacketody, engine::NoBase, friendKey, facebook, date, heart)
};
struct RSBFriendHeartSendPacketody : NetworkRecord {
    std::optional<std::vector<std::vector<std::int64_t>>> bingoEvent;  // nobody reads it
    bool operator==(const RSBFriendHeartSendPacketody&) const = default;
    DESCRIBE(RSBFriendHeartSendPacketody, engine::NoBase, bingoEvent)
};

struct RQBFriendApprovePacketBody : NetworkRecord {
    std::int64_t friendKey = 0;
    std::int16_t approve = 0;  // 1: friends; 0: no
    bool operator==(const RQBFriendApprovePacketBody&) const = default;
    DESCRIBE(RQBFriendApprovePacketBody, engine::NoBase, friendKey, approve)
};
struct RQBFriendDeletePacketBody : NetworkRecord {
    std::vector<std::int64_t> friends;
    bool operator==(const RQBFriendDeletePacketBody&) const = default;
    DESCRIBE(RQBFriendDeletePacketBody, engine::NoBase, friends)
};

struct RQFriendFindPacketBody : NetworkRecord {
    std::string name;
    bool operator==(const RQFriendFindPacketBody&) const = default;
    DESCRIBE(RQFriendFindPacketBody, engine::NoBase, name)
};
struct RSFriendFindPacketBody : NetworkRecord {
    std::int16_t buddy = 0;
    std::int64_t friendKey = 0;
    std::string name;
    std::int16_t lastStage = 0;
    std::int64_t lastTime = 0;
    bool operator==(const RSFriendFindPacketBody&) const = default;
    DESCRIBE(RSFriendFindPacketBody, engine::NoBase, buddy, friendKey, name, lastStage, lastTime)
};

}  // namespace game
