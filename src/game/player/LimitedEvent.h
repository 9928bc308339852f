#pragma once

#include "engine/core/Enum.h"

namespace game {

// The kinds of timed events. The server and the saved files name them like this.
ENUM(LimitedEvent, NONE, ATTENDANCE, GOLD, RUN, BOOSTER, BOMB, BINGO, SCORE, CONTINUE, WAKE, ROULETTE, MARBLE,
     FORTUNE, CAPSULE, FLORIST, MAGICPOT, GACHA, TREASURE, WAFFLE, NIGHTSHIFT, PRESENT1, PRESENT2, PRESENT3,
     PRESENT4, PRESENT5, PRESENT6, PRESENT7, PRESENT8, PRESENT9, PRESENT10)

}  // namespace game
