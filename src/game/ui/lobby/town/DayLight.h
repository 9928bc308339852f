#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"

namespace game {

// How the town is lit: by day, at dusk and dawn, in the evening. The shares add up to 1; one light takes ten
// minutes to fade into the next.
struct DayLight {
    float day = 1, dusk = 0, evening = 0;

    static DayLight At(engine::DateTime localTime);
    static bool IsEvening(engine::DateTime localTime);  // from 20 to 6
};

}  // namespace game
