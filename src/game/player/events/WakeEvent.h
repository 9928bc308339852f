#pragma once

#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"
#include "game/tables/ItemTables.h"

// The alarm clock: what `last` counts moves its hands, and each step gives a reward; so do its batteries.

namespace game {

namespace WakeCell {

constexpr int kBatteries = 1;  // stages whose battery was taken today
constexpr int kRewards = 2;    // taken, by how much they need

}  // namespace WakeCell

struct EventWakeMsg : EventMsg {
    std::int16_t stageId = 0;  // of the battery
    GachaTable table;
};
struct EventWakeRewardMsg : EventMsg {
    EventWakeTable table;
};

bool ShowWakeBadge(const EventApiData& eventData);

}  // namespace game
