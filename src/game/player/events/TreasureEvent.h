#pragma once

#include "game/net/records/RewardItem.h"
#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// Treasure boxes: blocks broken today in stages that were won fill them, each its own kind; a full one can be
// opened.

namespace game {

namespace TreasureCell {

constexpr int kBoxes = 1;     // rows of EventTreasureTable
constexpr int kProgress = 2;  // of each
constexpr int kOpened = 3;    // today

}  // namespace TreasureCell

struct EventTreasureMsg : EventMsg {
    std::int16_t type = 0;  // row of EventTreasureTable
    RewardItem reward;
};

std::int64_t TreasureProgress(const EventApiData& eventData, const EventTreasureTable& box);
bool CanOpenTreasure(const EventApiData& eventData, const EventTreasureTable& box);
bool ShowTreasureBadge(const EventApiData& eventData);

}  // namespace game
