#include "game/ui/account/UIAccountLoadRelinkPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/windows/UIIndicator.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountLoadRelinkPopup> kClass;

}  // namespace

void UIAccountLoadRelinkPopup::ShowQuestion() {
    mCurrentIcon->SetSprite(GetAuthPlatformIconName(AccountHost::Get().CurrentAuthUser().authType));
    mChangeIcon->SetSprite(GetAuthPlatformIconName(Identity().authType));
}

void UIAccountLoadRelinkPopup::OnChangeClick() {
    UIIndicator::SetIndicator(true);
    AccountHost::Get().RequestAccountLink(Identity(),
                                          WhileOpen([this](AuthErrorCode code) { Answer(code); }));
}

}  // namespace game
