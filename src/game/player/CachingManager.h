#pragma once

#include <string>
#include <vector>

#include "game/player/GameLogFile.h"
#include "game/player/GamePlayFile.h"
#include "game/player/GameSentFile.h"

// The one owner of everything that the player has and has done.
//
// What can be done with it stands by theme in headers of its own: Goods.h, Items.h, Stages.h and so on (see
// the README). All of it reads and changes the working copy; whoever changed it ends with DirtyCaching:
//
//     CachingManager::AddItem(kGold, 50);
//     CachingManager::DirtyCaching();
namespace game::CachingManager {

GamePlayFile& GameCache();          // the working copy
const GameTableFile& TableCache();  // what the server is known to have
GameSentFile& SentCache();          // what it may have
GameLogFile& LogsCache();           // what it shall hear of

// Says that the working copy has changed. All that has changed by the end of the frame is saved together, so
// a price and what was bought for it are never apart.
void DirtyCaching();

// --- From the start of the game to its end
void Initialize();  // once the built-in tables are there, before anybody signs in
void Terminate();
bool ReadCaching();           // false: there is no saved game
void SetNewAccountDatas();    // what a new player begins with
void SetNewAccountCaching();  // the same in place of another account's state
inline bool IsReadyCaching() {
    return true;
}

// --- Saving beside what DirtyCaching asks for
void WriteGameCaching(bool changeId);  // changeId: something has changed
void WriteDirtyCaching();              // tries again what couldn't be written

// --- The sync stamp tells whether the working copy, the snapshot and the server agree. The snapshot has the
// server's, the working copy the same or, once something has changed here, the time of that.
std::int64_t GetTableSID();
std::int64_t GetGameSID();
std::int64_t GetCachingSID();  // the one that requests carry
bool HasTableCache();          // the server's state was here before
bool IsAsyncTable(std::int64_t sid);
bool IsAsyncCaching();    // something here is new to the server
bool IsOfflineCaching();  // somebody has played here and never met the server
// An answer has this stamp, and what it changed stands in the working copy already.
void UpdateGameCache(std::int64_t sid);
bool UpdateTableCache(const GameTableFile& newCache);
void SetInStep(bool inStep);  // whether the signed-in account's snapshot says all that stands here
void SetAside();              // keeps a copy of what is going to be replaced

// --- A new day
void ExpireDataInitialize();
void ExpireDataRefresh();
void RefreshForToday();  // the same where a day counts: in the lobby and in stages
std::vector<std::int64_t>& Served(const std::string& what);  // for RenewPeriod

}  // namespace game::CachingManager
