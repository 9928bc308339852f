#pragma once

// The rocket: stages won in a row give boosters for the next one. `last` counts them, up to the last step.
namespace game::CachingManager {

void SetBoosterEventData(int step);
void AddBoosterEventStepData();

}  // namespace game::CachingManager
