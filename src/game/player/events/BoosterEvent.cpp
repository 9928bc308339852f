#include "game/player/events/BoosterEvent.h"

#include <algorithm>
#include <utility>

#include "game/player/EventKind.h"
#include "game/player/events/EventRewards.h"

namespace game {
namespace {

void EndStage(EventApiData&, const StageOutcome& stage) {
    stage.isWon ? CachingManager::AddBoosterEventStepData() : CachingManager::SetBoosterEventData(0);
}

const EventKind kKind{LimitedEvent::BOOSTER,
                      {.window = "UIEventBoosterPopup", .icon = "icon-rocket", .endStage = EndStage}};

}  // namespace

namespace CachingManager {

void SetBoosterEventData(int step) {
    const EventApiData* booster = GetOpenedEventData(LimitedEvent::BOOSTER);
    if (!booster) return;
    EventApiData changed = *booster;
    changed.last = std::min(step, EventSettings().eBoosterMax);
    SetEventData(std::move(changed));
}

void AddBoosterEventStepData() {
    if (const EventApiData* booster = GetOpenedEventData(LimitedEvent::BOOSTER)) {
        SetBoosterEventData(booster->last + 1);
    }
}

}  // namespace CachingManager
}  // namespace game
