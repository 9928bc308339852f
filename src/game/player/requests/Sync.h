#pragma once

#include "engine/core/Routine.h"
#include "game/net/WebManager.h"

namespace game {
struct RSCacheDownloadAllPacket;
struct RSLoginPacketBody;
}  // namespace game

// How the phone's state and the server's come together. The phone owns what the player has; the server keeps
// the newest copy, and its stamp says whether another phone has taken it over since.
//
// Only what was sent counts as known there, and only once the answer has come: whatever gets lost on the way
// is sent again, and what was done meanwhile goes with the next upload.
namespace game::CachingManager {

using OnResult = WebManager::OnResult;

// --- After every sign-in: who has the newest state? Calls back once, false if nobody can say.
void RequestSyncCaching(const RSCallBackData& loginCB, OnResult onCallback);
void SetUserCaching(const RSLoginPacketBody& response);  // then; what the server knows of the player himself

// --- From the server
void RequestDownloadCaching(WebManager::OnAnswer responseCB);
void RequestDownloadAndWriteCache(OnResult onCallback);
void WriteDownloadCaching(const RSCallBackData& downCB, OnResult onCallback);
// The one way in which another state takes the place of the player's, with all that belongs to it. What was
// here is kept aside under its account's key.
void Adopt(std::int64_t stamp, const RSCacheDownloadAllPacket& download);

// --- To the server. At once if it knows all already; one upload after another.
void RequestUploadChangedCache(OnResult onCallback);
void RequestUploadAllCached(OnResult onCallback);
void RequestUploadLogs(OnResult onCallback);
engine::Routine RequestWriteCacheWithUpload();  // whatever is new here; ends when the server has answered

}  // namespace game::CachingManager
