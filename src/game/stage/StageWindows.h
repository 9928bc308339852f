#pragma once

#include <memory>
#include <vector>

#include "game/board/level/LevelGoals.h"
#include "game/flow/WindowHost.h"
#include "game/ui/framework/UIBaseWindow.h"

// The windows that a stage opens by name, and what it tells them.

namespace game {

// "UIMissionAlarmPopup": what there is to do. Play begins when it closes.
struct UIMissionAlarmData : IUIInfoData {
    int mBossStage = 0;
    std::vector<CollectBlockGoal*> mGoals;  // of the stage that opens it
};

// "UIMissionContinuePopup": no moves or seconds are left.
struct UIMissionContinueData : IUIInfoData {
    int mContinueCount = 0;  // continues taken so far
};

// Opens a window of the stage and calls back when it closes; at once when there is no such window, so that
// play goes on.
UIBaseWindow* OpenStageWindow(std::string_view windowClass, WindowHost::Info info, engine::Callback onClose);

}  // namespace game
