#include "game/player/events/RunEvent.h"

#include <algorithm>

#include "game/player/EventKind.h"
#include "game/player/Stages.h"

namespace game {
namespace {

using namespace RunCell;

const EventKind kKind{LimitedEvent::RUN, {.window = "UIEventRunPopup", .hasBadge = ShowRunBadge}};

}  // namespace

bool ShowRunBadge(const EventApiData& eventData) {
    const std::int64_t start = std::max<std::int64_t>(1, GetEventValue(&eventData, kStart) - 10000);
    const int best = CachingManager::GetBestStageNormalNum();
    return AnyRow<EventRunTable>([&](const EventRunTable& reward) {
        return reward.stage + start < best && !HasEventValue(&eventData, kRewards, reward.index);
    });
}

}  // namespace game
