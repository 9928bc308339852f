#include "game/ui/account/UIAccountPopup.h"

#include <utility>

namespace game {

void UIAccountPopup::SetInfo(Info data) {
    if (const auto* question = dynamic_cast<const AccountQuestion*>(data.get())) {
        mIdentity = question->identity;
        mAccount = question->account;
        mLastPlayed = question->lastPlayed;
        mCallBack = std::move(question->onAnswer);
    }
    UIBasePopup::SetInfo(std::move(data));
    ShowQuestion();
}

void UIAccountPopup::Answer(AuthErrorCode code, const AuthUserInfo& chosen) {
    const AccountHost::OnIdentity callback = std::move(mCallBack);
    UIBasePopup::Close();
    if (callback) callback(chosen, code);
}

void UIAccountPopup::Close() {
    Answer(AuthErrorCode::CANCELED);
}

}  // namespace game
