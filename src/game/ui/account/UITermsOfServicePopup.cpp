#include "game/ui/account/UITermsOfServicePopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/net/AccountTerms.h"
#include "game/services/PushManager.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UINavigation.h"

namespace game {
namespace {

const engine::DescribedClasses<UITermsOfServicePopup> kClass;

constexpr int kTermsPage = 100000122, kPrivacyPage = 100000123;

}  // namespace

void UITermsOfServicePopup::OnShowURLClick(int page) {
    UIUtils::OpenWebPage(GameTableManager::GetText(page == 0 ? kTermsPage : kPrivacyPage));
}

// Agreeing also turns on notifications, until the player turns them off in the settings.
void UITermsOfServicePopup::OnConfirmClick() {
    AccountTerms::SetAgreedTerms(true);
    PushManager::Get().SetManage(true);
    PushManager::Get().SetNight(true);
    if (!AccountTerms::MustAgreedPush()) PushManager::Get().SetHeartFull(true);
    Close();
}

}  // namespace game
