#include "game/ui/framework/UIRatingDialogs.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/foundation/LocalPrefs.h"
#include "game/ui/framework/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIRatingDialog, UIWindowDialogAppraise, UIWindowDialogReview> kClasses;

}  // namespace

bool UIRatingDialog::OnKeyEscapeExcute() {
    LocalPrefs::SetIntFromKey("PREFS_SETTING_APPRAISE", 1);
    return true;
}

void UIRatingDialog::Answer(DialogButtonClickType clicked) {
    if (IsClose()) return;
    const CallBack callBack = std::exchange(mCallBack, {});
    Close();
    if (callBack) callBack(clicked);
}

UIWindowDialogAppraise* UIWindowDialogAppraise::Open(CallBack callBack) {
    auto* dialog = UIManager::Instance().OpenModalWindow<UIWindowDialogAppraise>();
    if (dialog) dialog->mCallBack = std::move(callBack);
    return dialog;
}

UIWindowDialogReview* UIWindowDialogReview::Open(int index, CallBack callBack) {
    auto* dialog = UIManager::Instance().OpenModalWindow<UIWindowDialogReview>();
    if (dialog) dialog->SetCallBack(index, std::move(callBack));
    return dialog;
}

void UIWindowDialogReview::SetCallBack(int index, CallBack callBack) {
    for (std::size_t i = 0; i < mViewObject.size(); ++i) {
        if (mViewObject[i]) mViewObject[i]->SetActive(static_cast<int>(i) == index);
    }
    mCallBack = std::move(callBack);
}

}  // namespace game
