#include "game/foundation/FsmState.h"

namespace game {

bool FsmState::OnEnter() {
    if (isEnter) return false;
    isEnter = true;
    return true;
}

bool FsmState::OnExit() {
    if (!isEnter) return false;
    isEnter = false;
    return true;
}

}  // namespace game
