#include "game/ui/goods/UICustomBadgeButton.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/net/GameAccountManager.h"
#include "game/ui/goods/UINavigation.h"

namespace game {
namespace {

const engine::DescribedClasses<UICustomBadgeButton> kClass;

}  // namespace

void UICustomBadgeButton::OnEnabled() {
    UICustomButton::OnEnabled();
    if (!mOfflineBadge) return;
    isOffline = !GameAccountManager::Instance().IsLoggedIn();
    UIEvent::AddEvent<EventLocalMode, &UICustomBadgeButton::OnLocalMode>(*this);
    UIEvent::AddEvent<EventInternet, &UICustomBadgeButton::OnChnageInternet>(*this);
    UpdateBadge();
}

void UICustomBadgeButton::OnDisabled() {
    UICustomButton::OnDisabled();
    UIEvent::RemoveEvent<EventLocalMode, &UICustomBadgeButton::OnLocalMode>(*this);
    UIEvent::RemoveEvent<EventInternet, &UICustomBadgeButton::OnChnageInternet>(*this);
}

void UICustomBadgeButton::OnLocalMode() {
    SetOffline(!GameAccountManager::Instance().IsLoggedIn());
}

void UICustomBadgeButton::OnChnageInternet(const InternetData& data) {
    if (!data.mInternet) SetOffline(true);
}

void UICustomBadgeButton::SetAlarm(bool alarm) {
    isAlarm = alarm;
    UpdateBadge();
}

void UICustomBadgeButton::SetOffline(bool offline) {
    isOffline = offline;
    UpdateBadge();
}

void UICustomBadgeButton::UpdateBadge() {
    Show(mOfflineBadge, isOffline);
    Show(mAlarmBadge, isAlarm && !isOffline);
}

void UICustomBadgeButton::OnClick() {
    if (!CanClick()) return;
    isOffline ? UIUtils::IsLoginSceenMove() : UICustomButton::OnClick();
}

}  // namespace game
