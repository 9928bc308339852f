#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "game/net/records/EventRecords.h"
#include "game/player/EventKind.h"

// Timed events: which ones run, as the server announced them, and what the player has done in them. Nothing
// runs before the server's time is known.
//
// Each event has one record: `last`, and rows of numbers (EventDataExtensions.h). What is special about a
// kind lives in events/.
namespace game::CachingManager {

// --- What the server announces
void SetEventMasterData(std::span<const EventMasterData> eventMaster);
void SetBannerData(std::span<const BannerData> banners);
std::vector<BannerData> GetSortBannerData();  // those shown now
bool HasNewNotice();                          // one that this device hasn't shown yet
void SetNoticesShown();
std::vector<EventMasterData> GetSortEventMasterData(std::int16_t widget);

// --- Running events; nothing or 0 for others. The first one counts where several of a kind run.
const EventMasterData* GetEventMasterData(LimitedEvent eventType);
const EventMasterData* GetEventMasterData(std::int64_t eventId);
std::int64_t IsOpenedEvent(LimitedEvent eventType);  // its id
std::int64_t IsOpenedEvent(std::int64_t id);
int GetEventFirstParam(LimitedEvent eventType);
LimitedEvent KindOf(const EventMasterData& master);
bool IsShowEventAlarm(const EventMasterData& eventMasterData);  // there is something to take or to do

// --- The player's records. Whoever has changed one hands it to SetEventData.
EventApiData* GetEventData(std::int64_t id);
EventApiData* GetOpenedEventData(LimitedEvent eventType);
void SetEventData(EventApiData eventData);  // of an event that has one
void SetEventAllData(std::span<const EventApiData> eventData);
void AddEventData(EventApiData eventData);  // takes the place of older ones of its kind
void RemoveEventData(std::int64_t id);
void CheckEventData();  // running events get their records, and a new day counts in them
void CheckDailyEventExpire(EventApiData& eventData);  // a new day counts in this one

// A stage is over: what happened in it counts in the running events, in some only after a win.
void CountStageInEvents(const StageOutcome& stage);

}  // namespace game::CachingManager
