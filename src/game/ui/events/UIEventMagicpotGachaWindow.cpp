#include "game/ui/events/UIEventMagicpotGachaWindow.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/events/MagicPotEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventMagicpotGachaWindow> kClass;

}  // namespace

void UIEventMagicpotGachaWindow::OnCreated() {
    UIBasePopup::OnCreated();
    mGoldRewards->SetGachaGroup(kGoldBrew);
    mHeartRewards->SetGachaGroup(kHeartBrew);
}

}  // namespace game
