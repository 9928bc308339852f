#include "game/ui/lobby/UIWindowMenu.h"

#include <memory>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Anchor.h"
#include "game/flow/UIEvent.h"
#include "game/net/WebManager.h"
#include "game/player/Attendance.h"
#include "game/player/Profile.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UIErrorDialogs.h"
#include "game/ui/goods/UINavigation.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowMenu> kClass;

constexpr int kDay = 1010001;
constexpr float kHeight = 748, kGiftHeight = 166;

}  // namespace

void UIWindowMenu::OnCreated() {
    UIBasePopup::OnCreated();
    UIEvent::AddEvent<EventAttendBadge, &UIWindowMenu::ShowGift>(*this);
}

void UIWindowMenu::SetInfo(Info data) {
    ShowGift();
    UIBasePopup::SetInfo(std::move(data));
}

void UIWindowMenu::ShowGift() {
    const bool hasGift = CachingManager::GetLoginRewardLastAttend() < TimeManager::Instance()->DayExpire();
    mAttendButton->SetActive(hasGift);
    const bool isOpen = CachingManager::IsInitialTutorialComplete();
    mToday->SetActive(isOpen);
    mLater->SetActive(!isOpen);
    mDay->text = GameTableManager::GetText(kDay, CachingManager::GetLoginRewardIndex() + 1);
    mCounter->size.y = hasGift ? kHeight : kHeight - kGiftHeight;
    for (engine::Anchor* anchor : mCounter->Object().Parent()->GetComponentsInChildren<engine::Anchor>()) {
        anchor->Apply();
    }
}

void UIWindowMenu::OnAttend() {
    if (UIUtils::CheckInitialTutorial()) UIUtils::ShortcutsUI(Shortcuts::ATTENDANCE);
}

void UIWindowMenu::OnSetting() {
    WindowHost::Get().OpenModalWindow("UIOptionPopup");
}

void UIWindowMenu::OnBoard() {
    if (!UIUtils::CheckInitialTutorial()) return;
    if (!WebManager::Get().IsConnectInternet()) return UIUtils::ShowNetworkError();
    WindowHost::Get().OpenModalWindow("UIBoardWindow");
}

void UIWindowMenu::OnSocialPage() {
    UIUtils::OpenWebPage(GameTableManager::ContentsConf()->noticeLink);
}

void UIWindowMenu::OnHideUI() {
    Close();
    WindowHost::Get().OpenModalWindow("UIWindowLobbyUIOff");
}

}  // namespace game
