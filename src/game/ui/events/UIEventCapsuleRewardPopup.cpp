#include "game/ui/events/UIEventCapsuleRewardPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/player/events/CapsuleEvent.h"
#include "game/tables/SortedRows.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventCapsuleRewardPopup> kClass;

}  // namespace

void UIEventCapsuleRewardPopup::SetInfo(Info data) {
    UIBasePopup::SetInfo(std::move(data));
    const EventApiData* eventData = CachingManager::GetOpenedEventData(LimitedEvent::CAPSULE);
    std::vector<UIEventRewards::Reward> rewards;
    for (const auto& capsule :
         SortedRows(GameTableManager::RowsOf<EventCapsuleTable>(), &EventCapsuleTable::index)) {
        rewards.push_back({capsule->rewardId, capsule->rewardCount,
                           HasEventValue(eventData, CapsuleCell::kTaken, capsule->index)});
    }
    mRewards->SetInfo(rewards);
}

}  // namespace game
