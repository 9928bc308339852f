#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/net/records/NetworkRecord.h"

// What waits in the player's log file until it is uploaded.

namespace game {

struct CommonLogData : NetworkRecord {
    std::int64_t date = 0;
    std::int16_t type = 0;     // LogType
    std::int16_t subType = 0;  // LogSubType
    int idx = 0;               // an item
    std::int64_t quantity = 0;
    std::int64_t total = 0;  // held afterwards
    std::int64_t val1 = 0, val2 = 0, val3 = 0;
    std::string val4;
    bool operator==(const CommonLogData&) const = default;
    DESCRIBE(CommonLogData, engine::NoBase, date, type, subType, idx, quantity, total, val1, val2, val3, val4)
};

struct PlayLogData : NetworkRecord {
    std::int16_t stageId = 0;
    std::int16_t result = 0;
    std::int16_t leftCnt = 0;
    std::int16_t contCnt = 0;  // moves or seconds added
    int starScore = 0;
    std::int64_t date = 0;
    std::string itemUsedCnt;
    bool operator==(const PlayLogData&) const = default;
    DESCRIBE(PlayLogData, engine::NoBase, stageId, result, leftCnt, contCnt, starScore, date, itemUsedCnt)
};

struct ShopLogData : NetworkRecord {
    int productId = 0;
    std::int16_t moneyType = 0;
    int price = 0;
    std::int64_t pDate = 0;
    std::int64_t date = 0;  // 0 until the upload, which sets it to `pDate`
    bool operator==(const ShopLogData&) const = default;
    DESCRIBE(ShopLogData, engine::NoBase, productId, moneyType, price, pDate, date)
};

struct TutorialLogData : NetworkRecord {
    std::int64_t date = 0;
    std::int64_t registered = 0;
    bool operator==(const TutorialLogData&) const = default;
    DESCRIBE(TutorialLogData, engine::NoBase, date, registered)
};

struct ReturnLogData : NetworkRecord {
    std::int64_t date = 0;
    int days = 0;
    bool operator==(const ReturnLogData&) const = default;
    DESCRIBE(ReturnLogData, engine::NoBase, date, days)
};

struct MailfailLog : NetworkRecord {
    std::int64_t date = 0;
    std::int64_t mailId = 0;
    bool operator==(const MailfailLog&) const = default;
    DESCRIBE(MailfailLog, engine::NoBase, date, mailId)
};

struct SaveFailLog : NetworkRecord {
    std::int64_t pDate = 0;
    std::int64_t userKey = 0;
    std::string msg;
    bool operator==(const SaveFailLog&) const = default;
    DESCRIBE(SaveFailLog, engine::NoBase, pDate, userKey, msg)
};

}  // namespace game
