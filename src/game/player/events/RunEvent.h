#pragma once

#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The pony's run: stages cleared since it began bring rewards.

namespace game {

namespace RunCell {

constexpr EventCell kStart{0, 0};  // the stage at which the run began
constexpr int kRewards = 1;        // taken, by index

}  // namespace RunCell

bool ShowRunBadge(const EventApiData& eventData);

}  // namespace game
