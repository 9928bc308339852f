#pragma once

#include "game/flow/WindowHost.h"

namespace game {

// What a window is told that needs to know one number.
struct UIIntInfoData : IUIInfoData {
    int mValue = 0;
};

}  // namespace game
