#pragma once

#include "engine/core/Function.h"
#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The waffle stall: waffles found on the board pay for draws; draws bring rewards. [0][0] is the event's end.

namespace game {

namespace WaffleCell {

constexpr EventCell kWaffles{1, 0};
constexpr EventCell kDraws{2, 0};
constexpr int kRewards = 3;  // taken, by index

}  // namespace WaffleCell

struct EventWaffleGachaMsg : EventMsg {
    EventWaffleGachaTable table;
    engine::Function<void(int itemId, int count)> PlayGachaRewardAni;  // shows what was drawn
};
struct EventWaffleRewardMsg : EventMsg {  // takes a reward for draws
    EventWaffleTable table;
};

bool CanTakeReward(const EventApiData& eventData, const EventWaffleTable& reward);
bool ShowWaffleBadge(const EventApiData& eventData);

}  // namespace game
