#include "game/windows/common/UIWindowDialogStageEventCacel.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/windows/UIExtension.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowDialogStageEventCacel> kClass;

}  // namespace

UIWindowDialogStageEventCacel* UIWindowDialogStageEventCacel::Open(std::string name, std::string description,
                                                                   std::string_view spriteName, int count,
                                                                   CallBack callback) {
    auto* dialog = UIManager::Instance().OpenModelessWindow<UIWindowDialogStageEventCacel>();
    if (!dialog) return nullptr;
    UIExtension::SetText(dialog->mName.Get(), std::move(name));
    UIExtension::SetText(dialog->mDescription.Get(), std::move(description));
    UIExtension::SetSprite(dialog->mIcon.Get(), spriteName);
    dialog->SetCount(count);
    dialog->mCallBack = std::move(callback);
    return dialog;
}

void UIWindowDialogStageEventCacel::SetCount(int count) {
    mCount->Object().SetActive(count > 0);
    mCount->text = engine::Format("x{0}", count);
}

bool UIWindowDialogStageEventCacel::OnKeyEscapeExcute() {
    OnCloseAndPlaySound();
    return true;
}

void UIWindowDialogStageEventCacel::Answer(DialogButtonClickType clicked) {
    if (IsClose()) return;
    CallBack callback = std::exchange(mCallBack, {});
    Close();
    if (callback) callback(clicked);
}

}  // namespace game
