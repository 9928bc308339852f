#include "game/ui/account/UILogOutPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UILogOutPopup> kClass;

}  // namespace

UILogOutPopup* UILogOutPopup::Open(engine::Callback callback) {
    auto* popup = UIManager::Instance().OpenModelessWindow<UILogOutPopup>();
    if (popup) popup->SetLogOutCallBack(std::move(callback));
    return popup;
}

void UILogOutPopup::OnClickConfirm() {
    if (const engine::Callback callback = std::move(mLogOutCallBack)) callback();
}

}  // namespace game
