#pragma once

#include <cstdint>

#include "game/services/TimeManager.h"

namespace game {

// The device's clock, in Unix seconds: what most rules compare with. TimeManager.h knows the other clocks.
inline std::int64_t Now() {
    return TimeManager::Instance()->GetCurrentServerTimeLong();
}

}  // namespace game
