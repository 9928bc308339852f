#pragma once

#include "game/player/GameLogFile.h"
#include "game/player/GamePlayFile.h"

// The one owner of everything that the player has and has done.
//
// What can be done with it stands by theme in headers of its own: Goods.h, Items.h, Stages.h and so on (see the
// README). All of it reads and changes the working copy; whoever changed it ends with DirtyCaching:
//
//     CachingManager::AddItem(kGold, 50);
//     CachingManager::DirtyCaching();
namespace game::CachingManager {

GamePlayFile& GameCache();          // the working copy
const GameTableFile& TableCache();  // what the server is known to have
GameLogFile& LogsCache();           // what it shall hear of

// Says that the working copy or the logs have changed. All that has changed by the end of the frame is saved
// together, so a price and what was bought for it are never apart.
void DirtyCaching();

}  // namespace game::CachingManager
