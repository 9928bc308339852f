#pragma once

#include "engine/core/Function.h"
#include "game/flow/WindowHost.h"

namespace game {

// What the league's window, "UIWindowStageChallenge", is opened with.
struct UIStageChallengeData : IUIInfoData {
    mutable engine::Callback mChangeStageSceneCallback;  // enters the stage scene; moved out by the window
};

}  // namespace game
