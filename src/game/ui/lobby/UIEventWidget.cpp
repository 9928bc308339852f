#include "game/ui/lobby/UIEventWidget.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Text.h"
#include "game/player/Events.h"
#include "game/services/TimeManager.h"
#include "game/ui/goods/UINavigation.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventWidget> kClass;

}  // namespace

void UIEventWidget::SetEventData(const EventMasterData& masterData) {
    mEndTime = masterData.end;
    mEventName = masterData.name;
    const char* icon = EventKind::RulesOf(CachingManager::KindOf(masterData)).icon;
    mIcon->SetSprite(icon ? icon : "icon-" + engine::ToLower(mEventName));
}

void UIEventWidget::OnUpdate() {
    const std::int64_t left = mEndTime - TimeManager::Instance()->GetRealServerTimeLong();
    mRemainTime->text = UIUtils::GetRemainTime(left, true);
}

void UIEventWidget::OnClick() {
    UIUtils::ShortcutsUI(mEventName);
}

}  // namespace game
