#include "game/windows/common/UIRatingDialogs.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Window.h"
#include "game/foundation/LocalPrefs.h"
#include "game/net/GameConfiguration.h"
#include "game/net/WebManager.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIRatingDialog, UIWindowDialogAppraise, UIWindowDialogReview> kClasses;

constexpr const char* kAnswered = "PREFS_SETTING_APPRAISE";
constexpr float kUntilNextDialog = 0.3f;
enum ReviewView { InTheStore, ToUs };

void OpenReview(ReviewView view) {
    UIWindowDialogReview::Open(view, [view](DialogButtonClickType clicked) {
        if (clicked != DialogButtonClickType::Confirm) return;
        if (view == ToUs) {
            return UIUtils::DelayUnScaledTime(
                kUntilNextDialog, [] { WindowHost::Get().OpenModalWindow("UIServiceCenterPopup"); });
        }
        UIRatingDialog::SetAnswered();
        engine::Window::Get().OpenUrl(GameConfiguration::Instance().mGoogleStoreURL);
    });
}

}  // namespace

bool UIRatingDialog::IsAnswered() {
    return LocalPrefs::GetIntFromKey(kAnswered, 0) != 0;
}

void UIRatingDialog::SetAnswered() {
    LocalPrefs::SetIntFromKey(kAnswered, 1);
}

bool UIRatingDialog::OnKeyEscapeExcute() {
    SetAnswered();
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
    ShowOnly(mViewObject, index);
    mCallBack = std::move(callBack);
}

void UIUtils::OpenAppraise() {
    if (!WebManager::Get().IsConnectInternet() || GameConfiguration::Instance().mAppReview) return;
    UIWindowDialogAppraise::Open([](DialogButtonClickType clicked) {
        const bool likesIt = clicked == DialogButtonClickType::Confirm;
        if (!likesIt) UIRatingDialog::SetAnswered();
        DelayUnScaledTime(kUntilNextDialog, [likesIt] { OpenReview(likesIt ? InTheStore : ToUs); });
    });
}

}  // namespace game
