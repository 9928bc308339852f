#include "game/ui/account/UIAccountChoice.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/Goods.h"
#include "game/player/Profile.h"
#include "game/player/Stages.h"
#include "game/ui/account/UIAccountLoadCheckPopup.h"
#include "game/windows/UIIndicator.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountChoice, UIAccountLoadChangePopup, UIAccountLoadChoicePopup> kClasses;

}  // namespace

void UIAccountChoice::ShowQuestion() {
    mCurrent->Show({.mLevel = CachingManager::ConvertStageNum(CachingManager::GetBestClearStageNormal() + 1),
                    .mGold = CachingManager::GetGoldCount(),
                    .mNick = CachingManager::GetUserName(),
                    .loginType = AccountHost::Get().CurrentAuthUser().authType,
                    .mLastPlayed = LastPlayed()});
    mServer->Show({.mLevel = Account().lv + 1,
                   .mGold = Account().gold,
                   .mNick = Account().name,
                   .loginType = Identity().authType,
                   .mLastPlayed = Account().lastTime});
}

void UIAccountChoice::Load() {
    UIIndicator::SetIndicator(true);
    AccountHost::Get().RequestAccountLoginWithLink(
        Identity(), WhileOpen([this](bool isThere) {
            Answer(isThere ? AuthErrorCode::SUCCESS : AuthErrorCode::REQUEST_FAILED);
        }));
}

void UIAccountLoadChoicePopup::OnServerClick() {
    UIAccountLoadCheckPopup::Open(WhileOpen([this] { Load(); }));
}

}  // namespace game
