#include "game/player/events/RunEvent.h"

#include <algorithm>

#include "game/flow/MessageHandlers.h"
#include "game/player/EventKind.h"
#include "game/player/Stages.h"

namespace game {
namespace {

using namespace RunCell;

void Create(const EventMasterData&, EventApiData& record) {
    SetEventDataValue(&record, kStart, CachingManager::GetBestStageNormal());
}

bool OnEventRunMessage(const EventRunMsg& message) {
    return TakeReward(LimitedEvent::RUN, message, kRewards, message.table.index);
}

const EventKind kKind{
    LimitedEvent::RUN,
    {.window = "UIEventRunPopup", .cells = {1, 0}, .create = Create, .hasBadge = ShowRunBadge}};
const MessageHandlers kHandlers{By<OnEventRunMessage>()};

}  // namespace

int RunStartNumber(const EventApiData& eventData) {
    const auto start = static_cast<int>(GetEventValue(&eventData, kStart));
    return std::max(1, start - CachingManager::kStartStageIndex + 1);
}

bool IsReached(const EventApiData& eventData, const EventRunTable& reward) {
    return RunStartNumber(eventData) + reward.stage < CachingManager::GetBestStageNormalNum();
}

bool CanTakeReward(const EventApiData& eventData, const EventRunTable& reward) {
    return IsReached(eventData, reward) && !HasEventValue(&eventData, kRewards, reward.index);
}

bool ShowRunBadge(const EventApiData& eventData) {
    return AnyRow<EventRunTable>(
        [&](const EventRunTable& reward) { return CanTakeReward(eventData, reward); });
}

}  // namespace game
