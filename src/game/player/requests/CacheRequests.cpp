#include "game/player/requests/CacheRequests.h"

#include <utility>

#include "game/net/records/CachePackets.h"

namespace game {

void RequestCacheDownloadAll(WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send<RSCacheDownloadAllPacket>(WebAPI::GAME_CACHE_DOWN_ALL, PacketBody(),
                                                     std::move(onAnswer));
}

void RequestCacheAllUpload(const RQCacheUploadAllPacket& state, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send(WebAPI::GAME_CACHE_UPLOAD_ALL, state, std::move(onAnswer));
}

void RequestCacheChangeUpload(const RQCacheChangeUploadPacket& changes, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send(WebAPI::GAME_CACHE_UPLOAD_CHANGE, changes, std::move(onAnswer));
}

void RequestLogsUpload(const RQLogsUploadPacket& logs, WebManager::OnAnswer onAnswer) {
    WebManager::Get().Send(WebAPI::GAME_CACHE_LOGS_UPLOAD, logs, std::move(onAnswer));
}

}  // namespace game
