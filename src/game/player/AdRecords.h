#pragma once

#include "game/services/AdApiType.h"

// How often the player may watch an advertisement of each kind today, and how often he has.
namespace game::AdRecords {

int GetComputeMaxCount(AdApiType adType);
int GetUsedCount(AdApiType adType);
inline int GetRemainCount(AdApiType adType) {
    return GetComputeMaxCount(adType) - GetUsedCount(adType);
}
void Deduction(AdApiType adType);  // counts one
bool IsFirstToday();               // none of any kind yet

}  // namespace game::AdRecords
