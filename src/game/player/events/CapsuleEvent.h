#pragma once

#include "engine/core/Random.h"
#include "game/net/records/RewardItem.h"
#include "game/player/events/EventRewards.h"
#include "game/tables/EventTables.h"

// The capsule machine: quests rewarded today pay for draws, and advertisements for some more.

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

// The next draw for quests; the last one when all of today's were made.
struct CapsuleStep {
    int number;   // from 1
    int require;  // quests rewarded today; 0: there is no such draw
};

void CountQuestsForCapsules(int quests);  // that were rewarded
CapsuleStep NextCapsuleStep(const EventApiData& eventData);
int CapsuleAdDrawsLeft(const EventApiData& eventData);  // today
bool IsCapsuleMachineEmpty(const EventApiData& eventData);
RowList<EventCapsuleTable> CapsulesLeft(const EventApiData& eventData);  // with something in them
// A random capsule of those left; nothing if there is none.
Row<EventCapsuleTable> PickCapsule(const EventApiData& eventData, engine::Random& random);
bool ShowCapsuleBadge(const EventApiData& eventData);  // a draw for quests can be made

}  // namespace game
