#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/net/records/NetworkRecord.h"

// The weekly challenge and its rankings.

namespace game {

struct ChallengeTapData : NetworkRecord {
    std::int16_t finalStage = 0;  // steps cleared this season
    int trophy = 0;
    std::int64_t season = 0;  // when the season ends
    bool operator==(const ChallengeTapData&) const = default;
    DESCRIBE(ChallengeTapData, engine::NoBase, finalStage, trophy, season)
};

struct RankData : NetworkRecord {
    int rank = 0;
    int trophy = 0;
    int avatar = 0;
    std::string name;
    bool operator==(const RankData&) const = default;
    DESCRIBE(RankData, engine::NoBase, rank, trophy, avatar, name)
};

struct ChallengeData : NetworkRecord {
    int rank = 0;
    std::int64_t rankingChangeTime = 0;  // of the last ranking received
    std::vector<RankData> ranking;
    std::vector<RankData> myRanking;
    bool operator==(const ChallengeData&) const = default;
    DESCRIBE(ChallengeData, engine::NoBase, rank, rankingChangeTime, ranking, myRanking)
};

// Answers about the challenge.
struct RSChallengeInfoBody : NetworkRecord {
    std::int16_t finalStage = 0;
    int trophy = 0;
    int rank = 0;
    std::int64_t season = 0;
    std::vector<RankData> top100;
    bool operator==(const RSChallengeInfoBody&) const = default;
    DESCRIBE(RSChallengeInfoBody, engine::NoBase, finalStage, trophy, rank, season, top100)
};
struct RSChallengeMyRankPacketBody : NetworkRecord {
    std::vector<RankData> myRank;
    bool operator==(const RSChallengeMyRankPacketBody&) const = default;
    DESCRIBE(RSChallengeMyRankPacketBody, engine::NoBase, myRank)
};

}  // namespace game
