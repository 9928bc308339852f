#pragma once

#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The pony's run: stages cleared since it began bring rewards.

namespace game {

namespace RunCell {

constexpr EventCell kStart{0, 0};  // the stage at which the run began
constexpr int kRewards = 1;        // taken, by index

}  // namespace RunCell

struct EventRunMsg : EventMsg {
    EventRunTable table;
};

int RunStartNumber(const EventApiData& eventData);  // the number of its first stage
bool IsReached(const EventApiData& eventData, const EventRunTable& reward);
bool CanTakeReward(const EventApiData& eventData, const EventRunTable& reward);
bool ShowRunBadge(const EventApiData& eventData);

}  // namespace game
