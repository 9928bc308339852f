#pragma once

#include <span>

#include "engine/widgets/Table.h"

namespace game {

struct CollectBlockGoal;

// One new slot (UIGoalElement) for each goal, in place of those that were there. They are drawn at `scale`,
// or smaller if they are wider than `room` then.
void FillGoalSlots(engine::Table& table, std::span<CollectBlockGoal* const> goals, float room,
                   float scale = 1);

}  // namespace game
