#pragma once

#include "game/net/records/EventRecords.h"

// Whether an event has something for the player to take or do, for the badge on its button. They only look.
namespace game::CachingManager {

bool IsShowEventAlarm(const EventMasterData& eventMasterData);

bool ShowRunBadge(const EventApiData& eventData);
bool ShowBombBadge(const EventMasterData& eventMasterData, const EventApiData& eventData);
bool ShowBingoBadge(const EventApiData& eventData);
bool ShowWakeBadge(const EventApiData& eventData);
bool ShowRouletteBadge(const EventApiData& eventData);
bool ShowRouletteChangeHeartBadge(const EventApiData& eventData);  // another spin was earned
bool ShowMarbleBadge(const EventApiData& eventData);
bool MarbleRewardItem(const EventApiData& eventData);       // a milestone is reached
bool MarbleBuyDice(const EventApiData& eventData);          // another dice was earned
bool MarbleRemainDiceCount(const EventApiData& eventData);  // there is one left
bool ShowFortuneBadge(const EventApiData& eventData);
bool ShowCapsuleBadge(const EventApiData& eventData);
bool ShowFloristBadge(const EventApiData& eventData);
bool ShowMagicpotBadge(const EventApiData& eventData);
bool ShowTreasureBadge(const EventApiData& eventData);
bool ShowWaffleBadge(const EventApiData& eventData);
bool ShowNightShiftBadge(const EventApiData& eventData);

}  // namespace game::CachingManager
