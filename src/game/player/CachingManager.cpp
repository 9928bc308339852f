#include "game/player/CachingManager.h"

namespace game {

void CachingManager::DirtyCaching() {
    GameCache().SetDirty(true);
}

}  // namespace game
