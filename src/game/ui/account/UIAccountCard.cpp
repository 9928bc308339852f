#include "game/ui/account/UIAccountCard.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "engine/render/ColorMarks.h"
#include "game/services/Now.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountCard> kClass;

constexpr int kStage = 100002411, kPlayed = 100002435;

}  // namespace

void UIAccountCard::Show(const AccountChoiceUIData& account) {
    const std::int64_t since = Now() - account.mLastPlayed;
    mNick->text = account.mNick.empty() ? "********" : engine::EscapeMarks(account.mNick);
    mLevel->text = GameTableManager::GetText(kStage, UIUtils::GetCountComma(account.mLevel));
    mGold->text = UIUtils::GetCountComma(account.mGold);
    const std::string lastPlayed = UIUtils::GetLastTime(std::max<std::int64_t>(since, 0));
    mLastPlayed->text = account.mLastPlayed == 0 ? "" : GameTableManager::GetText(kPlayed, lastPlayed);
    mPlatformIcon->SetSprite(GetAuthPlatformIconName(account.loginType));
}

}  // namespace game
