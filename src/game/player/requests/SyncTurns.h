#pragma once

#include "engine/core/Routine.h"
#include "game/net/GameAccountManager.h"
#include "game/player/requests/Sync.h"

// What the sources of Sync.h share.
namespace game::CachingManager {

inline void Tell(const OnResult& onCallback, bool result) {
    if (onCallback) onCallback(result);
}
inline bool IsSignedIn() {
    return GameAccountManager::Instance().HasUserKey();
}
inline bool IsInTouch() {
    return IsSignedIn() && IsSettled();
}

// Whatever changes what the server has goes there one after another: each begins with what the one before has
// left.
void TakeTurn(engine::Routine task);

enum class Extent { Changes, All };
engine::Routine Upload(Extent extent, bool* isKnown);  // known: nothing is new here, or was when it was sent
// What has become of a question about goods that was never answered? Clear: nothing is uncertain any more.
engine::Routine FindOut(bool* isClear);

}  // namespace game::CachingManager
