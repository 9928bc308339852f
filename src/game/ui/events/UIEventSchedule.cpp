#include "game/ui/events/UIEventSchedule.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/flow/UIEvent.h"
#include "game/player/Events.h"
#include "game/services/TimeManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventSchedule, UIEventScheduleGold> kClasses;

}  // namespace

void UIEventSchedule::OnEnabled() {
    UIEvent::AddEvent<EventLimitedBtn, &UIEventSchedule::Refresh>(*this);
    Refresh();
}

void UIEventSchedule::OnDisabled() {
    UIEvent::RemoveEvent<EventLimitedBtn, &UIEventSchedule::Refresh>(*this);
}

void UIEventSchedule::Refresh() {
    const EventMasterData* master = CachingManager::GetEventMasterData(mType);
    mEndTime = master ? master->end : 0;
    mObject->SetActive(master);
}

void UIEventSchedule::OnUpdate() {
    if (mEndTime != 0 && mEndTime <= TimeManager::Instance()->GetRealServerTimeLong()) Refresh();
}

void UIEventScheduleGold::Refresh() {
    UIEventSchedule::Refresh();
    const EventMasterData* master = CachingManager::GetEventMasterData(mType);
    mEventParm->text = master ? engine::Format("x{0}", master->param1) : std::string();
}

}  // namespace game
