#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "game/net/records/EventRecords.h"
#include "game/player/LimitedEvent.h"

// Timed events: which ones run, as the server announced them, and what the player has done in them. Nothing
// runs before the server's time is known.
//
// Each event has one record: `last`, and rows of numbers (EventDataExtensions.h). [0][0] is the midnight of
// the day that the record's daily parts belong to.
//
//   RUN         [0][0] the stage at which it began, 1 rewards taken
//   BOOSTER     last: stages won in a row
//   BOMB        [0][0] points, [1][0] rewards taken
//   BINGO       [0][0] today's group, 1 progress of its nine quests, 2 quests done, 3 lines rewarded
//   WAKE        1 stages rewarded today, 2 milestones taken, last: progress
//   ROULETTE    1 progress to extra spins, extra spins got, spins left, spins made, 2 milestones taken
//   MARBLE      1 place on the board, progress to extra dice, extra dice got, dice left, moves,
//               2 milestones taken, last: progress
//   FORTUNE     [1][0] when the next free draw comes, last: draws
//   CAPSULE     1 points and draws of both kinds, 2 capsules taken
//   FLORIST     [1][0] points, 2 what was bought, 3 how often
//   MAGICPOT    [1][0] reagents, 2 progress to milestones, milestones taken
//   TREASURE    1 treasures, 2 progress of each, 3 opened ones
//   WAFFLE      [0][0] the event's end, [1][0] points, [2][0] draws, 3 rewards taken
//   NIGHTSHIFT  [0][1] quests rewarded, 1 step rewards taken, 2 progress of the day's three quests,
//               3 quests rewarded today, last: the day's row of quests
namespace game::CachingManager {

// --- What the server announces
void SetEventMasterData(std::span<const EventMasterData> eventMaster);
void SetBannerData(std::span<const BannerData> banners);
std::vector<BannerData> GetSortBannerData();  // those shown now
std::vector<EventMasterData> GetSortEventMasterData(std::int16_t widget);

// --- Running events; nothing or 0 for others. The first one counts where several of a kind run.
const EventMasterData* GetEventMasterData(LimitedEvent eventType);
const EventMasterData* GetEventMasterData(std::int64_t eventId);
std::int64_t IsOpenedEvent(LimitedEvent eventType);  // its id
std::int64_t IsOpenedEvent(std::int64_t id);
int GetEventFirstParam(LimitedEvent eventType);
LimitedEvent KindOf(const EventMasterData& master);

// --- The player's records. Whoever has changed one hands it to SetEventData.
EventApiData* GetEventData(std::int64_t id);
EventApiData* GetOpenedEventData(LimitedEvent eventType);
void SetEventData(EventApiData eventData);  // of an event that has one
void SetEventAllData(std::span<const EventApiData> eventData);
void AddEventData(EventApiData eventData);  // takes the place of older ones of its kind
void RemoveEventData(std::int64_t id);
void CheckEventData();  // running events get their records, and a new day counts in them

// A stage is over: what happened in it counts in the running events, in some only after a win.
void CountStageInEvents(bool isWon);

// --- Some kinds
int GetTodayBingoGroupIndex(const EventMasterData& masterData);
void SetBingoEventData(std::vector<std::vector<std::int64_t>> bingoEvnetList);
void SetBingoQuestUpdateCondition(int questIndex, std::int64_t count);
void SetBingoQuestComplete(int questIndex);
void SetBingoReward(int rewardIndex);
void SetBoosterEventData(int step);
void AddBoosterEventStepData();
void SetBombEventReward(std::int64_t index, int count, int buy);

}  // namespace game::CachingManager
