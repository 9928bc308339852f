#pragma once

#include "game/net/records/RewardItem.h"
#include "game/player/events/EventRewards.h"

// The capsule machine: quests rewarded today pay for draws, and an advertisement for some more.

namespace game {

namespace CapsuleCell {

constexpr EventCell kQuests{1, 0};   // rewarded today
constexpr EventCell kDraws{1, 1};    // for quests
constexpr EventCell kAdDraws{1, 2};  // for advertisements
constexpr int kTaken = 2;            // capsules

}  // namespace CapsuleCell

struct EventCapsuleMsg : EventMsg {
    std::int16_t type = 0;  // 0: for quests, 1: for an advertisement
    std::int16_t picked = 0;
    RewardItem reward;
};

void CountQuestsForCapsules(int quests);  // that were rewarded
bool ShowCapsuleBadge(const EventApiData& eventData);

}  // namespace game
