#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/net/records/NetworkRecord.h"

// The quests of the day.

namespace game {

struct QuestApiData : NetworkRecord {
    std::int16_t done = 0;
    std::int16_t rewarded = 0;
    int questId = 0;
    int count = 0;
    std::int64_t time = 0;  // of its completion
    bool operator==(const QuestApiData&) const = default;
    DESCRIBE(QuestApiData, engine::NoBase, done, rewarded, questId, count, time)
};

struct QuestTabData : NetworkRecord {
    std::int64_t expire = 0;
    std::optional<std::vector<QuestApiData>> quests;
    bool operator==(const QuestTabData&) const = default;
    DESCRIBE(QuestTabData, engine::NoBase, expire, quests)
};

}  // namespace game
