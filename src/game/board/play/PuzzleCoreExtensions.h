#pragma once

#include "game/tables/ConfigurationTables.h"

namespace game::PuzzleCoreExtensions {

// For the n-th move that was left at a win: each brings a little more than the one before.
int CalcStageClearBonusScore(const SystemConfiguration* systemConf, int turnCount);

// What events add to a score, in per cent of it.
int CalcEventScore(int score, int percent);

}  // namespace game::PuzzleCoreExtensions
