#include "game/media/AutoKillPooled.h"

#include "game/content/ObjectPool.h"

namespace game {

void AutoKillPooled::SetTime(float seconds) {
    time = seconds;
    CancelAllInvokes();
    if (onUpdate) Invoke<&AutoKillPooled::End>(time);
}

void AutoKillPooled::End() {
    ReturnOrDestroy(&Object());
}

}  // namespace game
