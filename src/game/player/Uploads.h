#pragma once

#include "game/net/records/CachePackets.h"
#include "game/player/GameTableFile.h"

// What the server gets to know of the player's state: only what differs from the snapshot, or all of it. A
// member that is left out hasn't changed.
namespace game::CachingManager {

// --- What has changed
std::optional<std::vector<ItemApiData>> GetChangedItems();
std::optional<std::vector<CollectApiData>> GetChangedCollects();
std::optional<std::vector<std::int16_t>> GetChangedCollectRewarded();
std::optional<std::vector<EventApiData>> GetChangedEvents();
std::optional<std::vector<PurchaseApiData>> GetChangedPurchases();
std::optional<QuestTabData> GetChangedQuests();
std::optional<AdrewardTabData> GetChangedAdrewards();
std::optional<HeartTabData> GetChangedHeart();
std::optional<GoldTabData> GetChangedGold();
std::optional<StarTabData> GetChangedPice();  // takes the stages over into the working copy's record first
std::optional<UserTabData> GetChangedUserCache();
std::optional<AttendTabData> GetChangedAttend();
std::optional<ChallengeTapData> GetChangedChallenge();
RQCacheChangeUploadPacket CreateChangeUpload();
// The same with all of it: for when the server may have something else than the snapshot says.
RQCacheChangeUploadPacket CreateWholeChangeUpload();
// Whether the server has this state, and nothing that another phone has added.
bool IsSameState(const GameTableFile& sent, const GameTableFile& server);
bool IsSameHistory(const GameTableFile& known, const GameTableFile& server);  // the goods may differ

// --- All of it
std::optional<ChallengeTapData> GetUploadChallengeTable();
std::optional<ItemTabData> GetUploadItemTable();
CollectTabData GetUploadCollectTable();
QuestTabData GetUploadQuestTable();
EventTabData GetUploadEventTable();
AttendTabData GetUploadAttendTable();
AdrewardTabData GetUploadAdrewardTable();
ShopTabData GetUploadShopTable();
RQCacheUploadAllPacket CreateFullUpload();

}  // namespace game::CachingManager
