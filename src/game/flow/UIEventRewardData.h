#pragma once

#include <string>

#include "game/flow/WindowHost.h"

namespace game {

// What "UIEventRewardPopup" shows: one item that an event gave.
struct UIEventRewardData : IUIInfoData {
    int mItemIndex = 0;
    int mItemCount = 0;
    float mCloseDelay = 0;    // seconds; 0: it waits for the player
    std::string mToastPopup;  // shown when it closes
};

}  // namespace game
