#include "game/player/CachingManager.h"

#include "game/foundation/Singleton.h"

namespace game::CachingManager {
namespace {

struct PlayerState : Singleton<PlayerState> {
    GamePlayFile gameCache;
    GameTableFile tableCache;
    GameLogFile logsCache;
};

}  // namespace

GamePlayFile& GameCache() {
    return PlayerState::Instance().gameCache;
}
const GameTableFile& TableCache() {
    return PlayerState::Instance().tableCache;
}
GameLogFile& LogsCache() {
    return PlayerState::Instance().logsCache;
}

void DirtyCaching() {
    GameCache().SetDirty(true);
}

}  // namespace game::CachingManager
