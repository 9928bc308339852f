#include "game/ui/events/UIEventMagicpotGachaWindow.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/events/MagicPotEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventMagicpotGachaWindow> kClass;

}  // namespace

void UIEventMagicpotGachaWindow::OnCreated() {
    UIBasePopup::OnCreated();
    if (mGoldRewards) mGoldRewards->SetGachaGroup(kGoldBrew);
    if (mHeartRewards) mHeartRewards->SetGachaGroup(kHeartBrew);
}

}  // namespace game
