#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/net/records/CachePackets.h"
#include "game/player/GameLogFile.h"
#include "game/player/GameReplacedFile.h"
#include "game/player/GameSentFile.h"

namespace game {
namespace {

const engine::DescribedClasses<GamePlayFile, GameTableFile, GameLogFile, GameSentFile, GameReplacedFile>
    kClasses;

}  // namespace

GamePlayFile::GamePlayFile(std::int64_t sid, const RSCacheDownloadAllPacket& response,
                           const GamePlayFile& current)
    : GameTableFile(sid, response),
      friendCache(current.friendCache),
      friendRecommendCache(current.friendRecommendCache) {
    stageCache.final = response.star.finalStage;
    stageCache.rewardedStage = response.star.rewardedStage;
}

GamePlayFile::GamePlayFile(const GameTableFile& table) : GameTableFile(table) {
    const StarTabData& stars = inventoryCache.pice;  // a download keeps the stages there
    stageCache.final = std::max(stageCache.final, stars.finalStage);
    stageCache.rewardedStage = std::max(stageCache.rewardedStage, stars.rewardedStage);
}

bool GamePlayFile::Invalide() const {
    return stageCache.final <= 0 && inventoryCache.pice.finalStage <= 0 && syncId <= 0;
}

bool GameLogFile::HasLogs() const {
    return !(commons.empty() && shops.empty() && Tutorials.empty() && userReturns.empty() &&
             newPlays.empty() && mailfailLogs.empty() && savefailLogs.empty());
}

const std::vector<ShopLogData>& GameLogFile::GetShopLog() {
    for (ShopLogData& log : shops) {
        if (log.date == 0) log.date = log.pDate;
    }
    return shops;
}

}  // namespace game
