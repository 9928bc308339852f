#include "game/ui/account/UIAccountLoadSavePopup.h"

#include <memory>

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountLoadSavePopup> kClass;

}  // namespace

void UIAccountLoadSavePopup::ShowQuestion() {
    mPlatformIcon->SetSprite(GetAuthPlatformIconName(AccountHost::Get().CurrentAuthUser().authType));
}

void UIAccountLoadSavePopup::OnChangeAccountClick() {
    auto question = std::make_shared<AccountQuestion>();
    question->onAnswer = TakeCallback();
    Close();
    WindowHost::Get().OpenModelessWindow("UIAccountLoadLinkPopup", question);
}

}  // namespace game
