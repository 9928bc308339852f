#include "game/player/GameTableFile.h"

#include "game/foundation/GenericExtensions.h"
#include "game/net/GameAccountManager.h"
#include "game/net/records/CachePackets.h"

namespace game {
namespace {

// Rows as a map by their id.
template <class Key, class Row>
engine::OrderedMap<Key, Row> ByKey(const std::optional<std::vector<Row>>& rows, auto Row::*id) {
    engine::OrderedMap<Key, Row> map;
    if (rows) {
        for (const Row& row : *rows) map.Set(row.*id, row);
    }
    return map;
}

template <class Key, class Row, class Id>
void DropStrangers(engine::OrderedMap<Key, Row>& rows, Id Row::*id) {
    rows.RemoveIf([id](Key key, const Row& row) { return row.*id != key; });
}

void TakeCollection(const CollectTabData& table, InventoryCache& inventory) {
    for (const std::int16_t group : table.rewarded.value_or(std::vector<std::int16_t>())) {
        if (!Contains(inventory.collectRewarded, group)) inventory.collectRewarded.push_back(group);
    }
    for (const CollectApiData& row : table.collects.value_or(std::vector<CollectApiData>())) {
        CollectData data{.groupId = row.groupId, .goodsId = row.goodsId, .isComplete = row.collect == "c"};
        if (!data.isComplete) data.collect = CollectData::ToPieces(row.collect);
        inventory.collects.Set(row.groupId, std::move(data));
    }
}

void TakeAttendance(const AttendTabData& table, AttendanceCache& attend) {
    attend.attendCnt = table.attendCnt;
    attend.sAttendCnt = table.sAttendCnt;
    attend.lastAttend = table.lastAttend;
    attend.lastRewardIndex = table.lastRewardIndex;
    attend.lastRewardDate = table.lastRewardDate;
    attend.lastTime = table.lastTime;
    if (!table.battlePass) return;
    const auto& tracks = *table.battlePass;
    if (tracks.size() > 0 && tracks[0]) attend.free = *tracks[0];
    if (tracks.size() > 1 && tracks[1]) attend.paid = *tracks[1];
}

}  // namespace

GameTableFile::GameTableFile(std::int64_t sid) {
    syncId = sid;
    SetUserKey();
}

GameTableFile::GameTableFile(std::int64_t sid, const GameTableFile& otherCache) : GameTableFile(otherCache) {
    syncId = sid;
    SetUserKey();
}

GameTableFile::GameTableFile(std::int64_t sid, const RSCacheDownloadAllPacket& response) {
    syncId = sid;
    userCache.user = response.user;
    inventoryCache.heart = response.heart;
    inventoryCache.gold = response.gold;
    inventoryCache.pice = response.star;
    if (response.challenge) stageCache.challenge = *response.challenge;

    inventoryCache.items = ByKey<int>(response.item.items, &ItemApiData::itemId);
    TakeCollection(response.collect, inventoryCache);
    inventoryCache.purchases = ByKey<int>(response.shop.purchases, &PurchaseApiData::productId);
    questCache.expire = response.quest.expire;
    questCache.quests = ByKey<int>(response.quest.quests, &QuestApiData::questId);
    eventCache.events = ByKey<std::int64_t>(response.evt.events, &EventApiData::eventId);
    adrewardCache.expire = response.adreward.expire;
    adrewardCache.adrewards = ByKey<int>(response.adreward.adrewards, &AdrewardApiData::type);
    TakeAttendance(response.attend, userCache.attend);
    SetUserKey();
}

void GameTableFile::DropEmptyRows() {
    DropStrangers(inventoryCache.items, &ItemApiData::itemId);
    DropStrangers(inventoryCache.purchases, &PurchaseApiData::productId);
    DropStrangers(inventoryCache.collects, &CollectData::groupId);
    DropStrangers(questCache.quests, &QuestApiData::questId);
    DropStrangers(eventCache.events, &EventApiData::eventId);
    DropStrangers(adrewardCache.adrewards, &AdrewardApiData::type);
}

void GameTableFile::SetUserKey() {
    if (!GameAccountManager::IsInstance() || !GameAccountManager::Instance().HasUserKey()) return;
    userKey = GameAccountManager::Instance().GetUserKey();
}

}  // namespace game
