#include "game/ui/lobby/UIEventWidget.h"

#include <map>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Text.h"
#include "game/services/TimeManager.h"
#include "game/ui/goods/UINavigation.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventWidget> kClass;

// Those of the others are called like their events.
const std::map<std::string, std::string> kIcons{{"MARBLE", "icon-dice"},    {"FORTUNE", "icon-cookie"},
                                                {"MAGICPOT", "icon-pot"},   {"NIGHTSHIFT", "icon-night"},
                                                {"BOOSTER", "icon-rocket"}, {"WAKE", "icon-battery"}};

}  // namespace

void UIEventWidget::SetEventData(const EventMasterData& masterData) {
    mEndTime = masterData.end;
    mEventName = masterData.name;
    const auto icon = kIcons.find(mEventName);
    mIcon->SetSprite(icon != kIcons.end() ? icon->second : "icon-" + engine::ToLower(mEventName));
}

void UIEventWidget::OnUpdate() {
    const std::int64_t left = mEndTime - TimeManager::Instance()->GetRealServerTimeLong();
    mRemainTime->text = UIUtils::GetRemainTime(left, true);
}

void UIEventWidget::OnClick() {
    UIUtils::ShortcutsUI(mEventName);
}

}  // namespace game
