#include "game/player/requests/Sync.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/net/records/CachePackets.h"
#include "game/player/CachingManager.h"
#include "game/player/requests/CacheRequests.h"
#include "game/player/requests/SyncTurns.h"
#include "game/services/SystemManager.h"

// Sends the server the logs of what the player has done.

namespace game::CachingManager {
namespace {

// Removes the logs that were sent, each once: others have come since, and the oldest may have gone.
template <class Log>
void RemoveSent(std::vector<Log>& logs, const std::vector<Log>& sent) {
    auto next = sent.begin();
    std::vector<Log> left;
    for (const Log& log : logs) {
        const auto found = std::find(next, sent.end(), log);
        if (found == sent.end()) {
            left.push_back(log);
        } else {
            next = found + 1;
        }
    }
    logs = std::move(left);
}

}  // namespace

void RequestUploadLogs(OnResult onCallback) {
    RQLogsUploadPacket packet{
        .udid = SystemManager::DeviceID,
        .logs = LogsCache().commons,
        .playLog2s = LogsCache().newPlays,
        .returnLogs = LogsCache().userReturns,
        .mailfailLogs = IsAskingForGoods() ? std::vector<MailfailLog>() : LogsCache().mailfailLogs,
        .savefailLogs = LogsCache().savefailLogs};
    if (!LogsCache().shops.empty()) packet.shopLogs = LogsCache().GetShopLog();
    if (packet == RQLogsUploadPacket{.udid = packet.udid}) return Tell(onCallback, true);
    RequestLogsUpload(packet, [packet, onCallback = std::move(onCallback)](const RSCallBackData& data) {
        if (data.success) {
            GameLogFile& logs = LogsCache();
            RemoveSent(logs.commons, packet.logs);
            RemoveSent(logs.newPlays, packet.playLog2s);
            RemoveSent(logs.shops, packet.shopLogs.value_or(std::vector<ShopLogData>()));
            RemoveSent(logs.userReturns, packet.returnLogs);
            RemoveSent(logs.mailfailLogs, packet.mailfailLogs);
            RemoveSent(logs.savefailLogs, packet.savefailLogs);
            logs.HasLogs() ? logs.Write() : logs.Delete();
        }
        Tell(onCallback, data.success);
    });
}

}  // namespace game::CachingManager
