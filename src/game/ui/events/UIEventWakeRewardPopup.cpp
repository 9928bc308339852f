#include "game/ui/events/UIEventWakeRewardPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/events/WakeEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventWakeRewardPopup> kClass;

}  // namespace

void UIEventWakeRewardPopup::OnCreated() {
    UIBasePopup::OnCreated();
    mRewardList->SetGachaGroup(kBatteryPrizes);
}

}  // namespace game
