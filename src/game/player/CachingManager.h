#pragma once

#include "game/foundation/Singleton.h"
#include "game/player/GameLogFile.h"
#include "game/player/GamePlayFile.h"

namespace game {

// The one owner of everything that the player has and has done. What can be done with it stands by theme in
// headers of its own (see the README); all of it reads and changes the working copy, and whoever changed it
// ends with DirtyCaching.
class CachingManager : public Singleton<CachingManager> {
  public:
    static GamePlayFile& GameCache() { return Instance().mGameCache; }           // the working copy
    static const GameTableFile& TableCache() { return Instance().mTableCache; }  // what the server has
    static GameLogFile& LogsCache() { return Instance().mLogsCache; }            // what it shall hear of

    // Says that the working copy or the logs have changed. All that has changed by the end of the frame is
    // saved together, so a price and what was bought for it are never apart.
    static void DirtyCaching();

  private:
    GamePlayFile mGameCache;
    GameTableFile mTableCache;
    GameLogFile mLogsCache;
};

}  // namespace game
