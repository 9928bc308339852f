#pragma once

#include "engine/core/Runtime.h"

// Acts like a phone whose player leaves the game: the program stops while it reads its events, and the next
// frame comes `seconds` later. Game time stands still meanwhile.
inline void LeaveFor(engine::Runtime& runtime, float seconds) {
    runtime.mainThread.Post([&runtime, seconds] {
        runtime.SetApplicationPaused(true);
        const float pace = runtime.clock.TimeScale();
        runtime.clock.SetTimeScale(0);
        runtime.clock.BeginFrame(runtime.clock.RealTime() + engine::FromSeconds(seconds));
        runtime.clock.SetTimeScale(pace);
        runtime.SetApplicationPaused(false);
    });
    runtime.RunFor(0.01f);
}
