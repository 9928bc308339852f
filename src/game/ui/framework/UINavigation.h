#pragma once

// Ways from any window to another part of the game, and what is asked or checked on them.

namespace game::UIUtils {

void IsLoginSceenMove();  // asks whether to leave for the sign-in

}  // namespace game::UIUtils
