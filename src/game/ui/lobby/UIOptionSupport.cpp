#include "game/ui/lobby/UIOptionSupport.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/net/AccountTerms.h"
#include "game/player/Goods.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UINavigation.h"
#include "game/ui/lobby/UIAssetInfoPopup.h"
#include "game/ui/lobby/UICouponPopup.h"
#include "game/ui/lobby/UIServiceCenterPopup.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIOptionSupport> kClass;

}  // namespace

void UIOptionSupport::ShowPage(bool isShow) {
    const bool isJapan = AccountTerms::GetCountryCode() == "jp";
    mBtnManage->SetActive(!isJapan);
    for (const auto& button : mLawButtons) button->SetActive(isJapan);
    UIOptionPageBase::ShowPage(isShow);
}

void UIOptionSupport::OnServiceCenter() {
    UIManager::Instance().OpenModalWindow<UIServiceCenterPopup>();
}

void UIOptionSupport::OnCoupon() {
    UIManager::Instance().OpenModalWindow<UICouponPopup>();
}

void UIOptionSupport::OnGoodsInformation() {
    auto* popup = UIManager::Instance().OpenModalWindow<UIAssetInfoPopup>();
    const GoldTabData gold = CachingManager::GetCopyGoldData();
    if (popup) popup->SetAssetInfo(gold.gold, gold.paidGold);
}

void UIOptionSupport::OnOfficialPage() {
    UIUtils::OpenWebPage(GameTableManager::ContentsConf()->noticeLink);
}

void UIOptionSupport::OnPage(int address) {
    UIUtils::OpenWebPage(GameTableManager::GetText(address));
}

}  // namespace game
