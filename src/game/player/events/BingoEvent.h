#pragma once

#include "game/player/Bingo.h"
#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The bingo card: nine quests a day, and a reward for each full line. Its cells are named in player/Bingo.h.

namespace game {

struct EventBingoMsg : EventMsg {  // takes the reward for a full line
    EventBingoRewardTable table;
};

bool IsBingoLineFull(const EventApiData& eventData, const EventBingoRewardTable& reward);
bool CanTakeBingoReward(const EventApiData& eventData, const EventBingoRewardTable& reward);
bool ShowBingoBadge(const EventApiData& eventData);

}  // namespace game
