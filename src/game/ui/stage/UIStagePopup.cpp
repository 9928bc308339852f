#include "game/ui/stage/UIStagePopup.h"

#include <memory>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/ui/goods/UINavigation.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStagePopup> kClass;

}  // namespace

void UIStagePopup::OnEnabled() {
    UIBasePopup::OnEnabled();
    TimeManager::Instance()->StopTime();
}

void UIStagePopup::OnDisabled() {
    TimeManager::Instance()->ResetTimeScale();
    UIBasePopup::OnDisabled();
}

void UIStagePopup::LeaveStage(engine::Function<void(bool wasAsked)> leave) {
    StageModeType mode{};
    int stage = 0;
    CachingManager::GetLastSelectStage(mode, stage);
    const auto shared = std::make_shared<engine::Function<void(bool)>>(std::move(leave));
    const auto answer = [shared](DialogButtonClickType clicked) {
        if (clicked == DialogButtonClickType::Confirm) (*shared)(true);
    };
    if (!UIUtils::BoosterCheck(mode, stage, answer) && !UIUtils::BombCheck(answer)) (*shared)(false);
}

}  // namespace game
