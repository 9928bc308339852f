#include "game/player/Continue.h"

#include <algorithm>
#include <vector>

#include "game/player/Events.h"
#include "game/tables/ConfigurationTables.h"

namespace game::CachingManager {

const EventMasterData* GetContinueEvent(int timesContinued) {
    return timesContinued <= 0 ? GetEventMasterData(LimitedEvent::CONTINUE) : nullptr;
}

int GetContinuePrice(int timesContinued) {
    const std::vector<int>& prices = GameTableManager::ContentsConf()->continueCost;
    if (prices.empty()) return -1;
    if (const EventMasterData* event = GetContinueEvent(timesContinued)) return event->param2;
    return prices[std::clamp(timesContinued, 0, static_cast<int>(prices.size()) - 1)];
}

}  // namespace game::CachingManager
