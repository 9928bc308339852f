#pragma once

#include <span>

#include "engine/widgets/Table.h"

namespace game {

struct CollectBlockGoal;

// One new slot (UIGoalElement) for each goal, in place of those that were there.
void FillGoalSlots(engine::Table& table, std::span<CollectBlockGoal* const> goals);

}  // namespace game
